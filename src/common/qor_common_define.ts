import { createAtom } from 'mobx'
import { DictionaryUtils } from '../global/dictionary_utils'
import { isWide, restingWindow } from '../kit/frame/resting_window'
import screenSizes from '../kit/screen_sizes.json'
import { decimalText } from './format/exact_numbers'

// observers that read the width are drawn again when the window changes its size
const windowSize = createAtom(
  'window size',
  () => window.addEventListener('resize', reportResize),
  () => window.removeEventListener('resize', reportResize),
)
const reportResize = () => windowSize.reportChanged()

/** Fixed tables, the text of a score and the size of the screen, which screens everywhere share. */
export class QorCommonDefine {
  /** The text of every score: 12.50 reads 12.5, and 12.00 reads 12. */
  static readonly decimal = decimalText

  /** The labels of an answer's options, by their position. */
  static readonly character: readonly string[] = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('')

  static readonly userTypeCodeValueMap: ReadonlyMap<string, string> = new Map([
    ['ADMIN', '管理员'],
    ['TEACHER', '教师'],
    ['STUDENT', '学生'],
    ['PARENT', '家长'],
    ['OPERATION_SPECIALIST', '运营专员'],
    ['MANAGEMENT_SPECIALIST', '运营管理'],
    ['SCANNER', '扫描员'],
    ['EDUCATION_BUREAU', '教育局'],
  ])

  /** The present width. Observers follow it. */
  static screenWidth(): number {
    windowSize.reportObserved()
    return window.innerWidth
  }

  /** Whether the screen is wider than high, whatever a keyboard leaves of it. Observers follow it. */
  static isLandscape(): boolean {
    windowSize.reportObserved()
    return isWide(restingWindow())
  }

  /** Whether there is room for the tablet's layout. A phone held in landscape counts too. */
  static isIpad(): boolean {
    return QorCommonDefine.screenWidth() > screenSizes.tabletAbove
  }

  /** The name of a grade, empty for the classes that have not begun their first year. */
  static getNameByGradeCode(code: string): string {
    return code === 'J00' || code === 'S00' ? '' : DictionaryUtils.getNameByGradeCode(code)
  }
}
