const process = 'x-oss-process=image'

/** The address at which the object storage has the picture turned clockwise. Turns add up in one step. */
export function rotateImageUrl(url: string, degrees: number): string {
  if (url === '') return url
  const start = url.includes('?') ? url.indexOf(process) : -1
  if (start < 0) return `${url}${url.includes('?') ? '&' : '?'}${process}/rotate,${degrees}`
  const [steps = ''] = url.slice(start).split('&')
  const before = /\/rotate,(\d+)/.exec(steps)
  const turned = before
    ? steps.replace(before[0], `/rotate,${(Number(before[1]) + degrees) % 360}`)
    : `${steps}/rotate,${degrees}`
  return url.slice(0, start) + turned + url.slice(start + steps.length)
}
