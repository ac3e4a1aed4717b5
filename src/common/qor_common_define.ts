import { createAtom } from 'mobx'
import { DictionaryUtils } from '../global/dictionary_utils'

/**
 * The palette. Style sheets use the same colours as variables named after them:
 * `mainColor` is `var(--main-color)`.
 */
const palette = {
  mainColor: '#5197ff',
  darkTextColor: '#39393b',
  darkLightTextColor: '#606266',
  lightTextColor: '#909399',
  placeholderColor: '#c7cad0',
  darkLineColor: '#dbdfe9',
  lightLineColor: '#edeef0',
  lightBgColor: '#f6f6f6',
  warningColor: '#ff7189',
} as const

// observers that read the width are drawn again when the window changes its size
const windowSize = createAtom(
  'window size',
  () => window.addEventListener('resize', reportResize),
  () => window.removeEventListener('resize', reportResize),
)
const reportResize = () => windowSize.reportChanged()

/** Colours, fixed tables and the size of the screen, which screens everywhere share. */
export class QorCommonDefine {
  static readonly palette = palette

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

  /** Gives the style sheets the palette. */
  static installPalette(root: HTMLElement): void {
    for (const [name, colour] of Object.entries(palette)) {
      const variable = name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)
      root.style.setProperty(`--${variable}`, colour)
    }
  }

  /** The present width. Observers follow it. */
  static screenWidth(): number {
    windowSize.reportObserved()
    return window.innerWidth
  }

  /** Whether the screen is wider than high. Observers follow it. */
  static isLandscape(): boolean {
    windowSize.reportObserved()
    return window.innerWidth > window.innerHeight
  }

  /** Whether there is room for the tablet's layout. A phone held in landscape counts too. */
  static isIpad(): boolean {
    return QorCommonDefine.screenWidth() > 600
  }

  /** The name of a grade, empty for the classes that have not begun their first year. */
  static getNameByGradeCode(code: string): string {
    return code === 'J00' || code === 'S00' ? '' : DictionaryUtils.getNameByGradeCode(code)
  }
}
