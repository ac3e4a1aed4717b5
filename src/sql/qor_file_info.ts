import { kind, qorModel, type QorRead } from '../json/qor_model'

const text = kind.required(kind.text)

/** One file that was downloaded from the classwork pages. */
export type QorFileInfo = QorRead<typeof QorFileInfo>
export const QorFileInfo = qorModel({
  /** When the download finished, such as 2024.05.01 08:30. */
  cacheDate: text,
  courseCode: text,
  /** The name that is shown. */
  fileName: text,
  /** The ending of the file's name. */
  fileType: text,
  schoolTerm: text,
  /** When the download was asked for: seconds since 1970. */
  timesnap: text,
  urlPath: text,
  /** The `username` of who downloaded it. */
  account: text,
  courseName: text,
})
