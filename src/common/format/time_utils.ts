import dayjs from 'dayjs'

/** Dates and times in the device's time zone. */
export class TimeUtils {
  static getYearStr(milliseconds: number): string {
    return String(dayjs(milliseconds).year())
  }

  /** Whether the summer holidays are on: June to August. */
  static isSummer(): boolean {
    const now = dayjs()
    const year = now.year()
    return now.isAfter(`${year}-06-01 00:00:00`) && now.isBefore(`${year}-08-31 23:59:59`)
  }

  /** Reads "2026-08-31", "2026-08-31 23:59:59" and full ISO texts as milliseconds. */
  static parseDateTimeStr(text: string): number {
    return dayjs(text).valueOf()
  }

  /** The pattern's letters are `yyyy`, `yy`, `MM`, `dd`, `HH`, `mm` and `ss`. */
  static formatDateTimeStamp(
    milliseconds: number | undefined,
    pattern = 'yyyy-MM-dd HH:mm',
  ): string {
    // a time that the server has left out reads as 0
    if (!milliseconds) return ''
    // the library writes years and days in capitals
    return dayjs(milliseconds).format(pattern.replace(/[yd]/g, (letter) => letter.toUpperCase()))
  }
}
