/** Makes a download of the file: the one way in which a page can give a file to the device. */
export function handToUser(file: Blob, name: string): void {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  URL.revokeObjectURL(link.href)
}
