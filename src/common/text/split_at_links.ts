/**
 * An address, or words joined by points. Only the beginning of a run of such signs is looked at: from
 * its other places the search would run over the same signs again and again.
 */
const link =
  /((?:https?|ftp):\/\/[\w/\-?=%.]+\.[\w/\-?=%.]+|(?<![\w/\-?=%.])[\w/\-?=%.]+\.[\w/\-?=%.]+)/

/** The text in pieces: every second one looks like a link. */
export function splitAtLinks(text: string): string[] {
  return text.split(link)
}
