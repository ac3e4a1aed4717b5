import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** A combined exam whose total includes the paper. While there is one, no class is reopened. */
export type BindExamModel = QorRead<typeof BindExamModel>
export const BindExamModel = qorModel({ name: kind.text })
