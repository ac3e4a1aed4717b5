/** The usual parameters of a signature, which a storage may give anew at each reading. */
const signature =
  /(?<=[?&])(expires|signature|\w*accesskeyid|security-token|auth_key|x-amz-[\w-]+|x-oss-(?!process)[\w-]+|q-[\w-]+)=[^&#]*&?/gi

/** For a comparison: two addresses lead to the same picture when these are equal. */
export function unsignedAddress(url: string): string {
  return url.replace(signature, '').replace(/[?&]$/, '')
}

/** Also when their addresses were signed anew. */
export function areSamePictures(one: readonly string[], other: readonly string[]): boolean {
  return one.map(unsignedAddress).join() === other.map(unsignedAddress).join()
}
