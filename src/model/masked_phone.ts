/** A phone number as it is shown: without its 4th to 7th digits. */
export function maskedPhone(phoneNumber: string): string {
  return phoneNumber && `${phoneNumber.slice(0, 3)}****${phoneNumber.slice(7)}`
}
