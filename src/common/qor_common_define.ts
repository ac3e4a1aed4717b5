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

/** Colours and fixed tables that screens everywhere share. */
export class QorCommonDefine {
  static readonly palette = palette

  /** Gives the style sheets the palette. */
  static installPalette(root: HTMLElement): void {
    for (const [name, colour] of Object.entries(palette)) {
      const variable = name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)
      root.style.setProperty(`--${variable}`, colour)
    }
  }

  /** Whether there is room for the tablet's layout. A phone held in landscape counts too. */
  static isIpad(): boolean {
    return window.innerWidth > 600
  }
}
