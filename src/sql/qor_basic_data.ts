import { kind, qorModel, type QorRead } from '../json/qor_model'

/** One entry of the server's dictionary of codes. It sends some of them as numbers. */
export type QorBasicData = QorRead<typeof QorBasicData>
export const QorBasicData = qorModel({
  dictType: kind.lenient.text,
  dictCode: kind.lenient.text,
  dictValue: kind.lenient.text,
  classify: kind.lenient.text,
  seq: kind.required(kind.int),
})
