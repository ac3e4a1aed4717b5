import type { QorId } from '../../json/qor_json'

export interface CorrectingArguments {
  /** The page walks through them, from `currentIndex` on. Without a `level` nobody has corrected them. */
  stuInfos: readonly { stuId: QorId; stuName: string; level?: number | undefined }[]
  currentIndex: number
  homeworkId: string
  /** The module of a holiday homework. */
  marking_type?: string | undefined
}
