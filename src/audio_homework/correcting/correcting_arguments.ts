import type { QorId } from '../../json/qor_json'

export interface CorrectingArguments {
  /** The page walks through them, from `currentIndex` on. */
  stuInfos: readonly { stuId: QorId; stuName: string }[]
  currentIndex: number
  homeworkId: string
  /** The module of a holiday homework. */
  marking_type?: string | undefined
}
