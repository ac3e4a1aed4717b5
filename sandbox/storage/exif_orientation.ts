/** By how far the pixels are turned, clockwise from upright. */
const orientations: Record<number, number> = { 90: 8, 180: 3, 270: 6 }

/** The JPEG with an EXIF segment that has a viewer show it upright. */
export function withOrientation(jpeg: Buffer, degrees: number): Buffer<ArrayBuffer> {
  const header = 'ffe100224578696600004d4d002a00000008'
  const onlyTag = `00010112000300000001000${orientations[degrees] ?? 1}000000000000`
  return Buffer.concat([
    jpeg.subarray(0, 2),
    Buffer.from(header + onlyTag, 'hex'),
    jpeg.subarray(2),
  ])
}
