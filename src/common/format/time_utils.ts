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

  /**
   * The pattern's letters are `yyyy`, `yy`, `MM`, `dd`, `HH`, `mm` and `ss`. Empty for a time that
   * can't be a school's.
   */
  static formatDateTimeStamp(
    milliseconds: number | undefined,
    pattern = 'yyyy-MM-dd HH:mm',
  ): string {
    // a time that the server has left out reads as 0; others send seconds, or the year 1
    const time = dayjs(milliseconds || Number.NaN)
    if (!time.isValid() || time.year() <= 1970) return ''
    // the library writes years and days in capitals
    return time.format(pattern.replace(/[yd]/g, (letter) => letter.toUpperCase()))
  }
}
