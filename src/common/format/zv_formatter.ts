/** Durations as clock texts and small numbers as Chinese numerals. */
export class ZVFormatter {
  static readonly numStringList = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十']

  /** Minutes and seconds; an hour and more counts on in minutes. */
  static formatterMMSSBySec(seconds: number): string {
    const time = clock(seconds)
    return joined(time.days * 1440 + time.hours * 60 + time.minutes, time.seconds)
  }

  /** Hours, minutes and seconds; a day and more counts on in hours. */
  static formatterHHMMSSByMSec(milliseconds: number): string {
    const time = clock(milliseconds / 1000)
    return joined(time.days * 24 + time.hours, time.minutes, time.seconds)
  }

  /** Minutes and seconds, with the hours before them when there are any. */
  static formatterShortBySec(seconds: number): string {
    return seconds < 3600
      ? ZVFormatter.formatterMMSSBySec(seconds)
      : ZVFormatter.formatterHHMMSSByMSec(seconds * 1000)
  }

  /** Like `formatterHHMMSSByMSec`, with the days before it when there are any. */
  static formatterDDHHMMSSByMSec(milliseconds: number): string {
    const time = clock(milliseconds / 1000)
    const days = time.days > 0 ? `${time.days}天` : ''
    return days + joined(time.hours, time.minutes, time.seconds)
  }

  /** For 1 to 999; 0 gives the empty text. */
  static formatterChineseByNum(number: number): string {
    const hundreds = Math.floor(number / 100)
    const tens = Math.floor(number / 10) % 10
    const units = number % 10
    const numeral = (digit: number) => ZVFormatter.numStringList[digit - 1] ?? ''

    let text = hundreds > 0 ? `${numeral(hundreds)}百` : ''
    if (tens > 0) text += hundreds === 0 && tens === 1 ? '十' : `${numeral(tens)}十`
    else if (hundreds > 0 && units > 0) text += '零'
    return text + numeral(units)
  }
}

function clock(duration: number) {
  // the length of a recording can be unknown
  const seconds = Number.isFinite(duration) ? Math.max(0, Math.floor(duration)) : 0
  return {
    days: Math.floor(seconds / 86_400),
    hours: Math.floor(seconds / 3600) % 24,
    minutes: Math.floor(seconds / 60) % 60,
    seconds: seconds % 60,
  }
}

function joined(...parts: number[]): string {
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
