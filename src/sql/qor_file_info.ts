/** One file that was downloaded from the classwork pages. */
export interface QorFileInfo {
  /** When the download finished, such as 2024.05.01 08:30. */
  cacheDate: string
  courseCode: string
  /** The name that is shown. */
  fileName: string
  /** The ending of the file's name. */
  fileType: string
  schoolTerm: string
  /** When the download was asked for: seconds since 1970. */
  timesnap: string
  urlPath: string
  /** The `username` of who downloaded it. */
  account: string
  courseName: string
}
