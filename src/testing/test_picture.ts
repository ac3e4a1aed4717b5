/** By address. A test that sets one clears it again. */
export const pictureFates = new Map<string, 'error' | 'silence'>()

/** In place of `Image`: pictures that are there at once, unless they have another fate. */
export class TestPicture extends EventTarget {
  naturalWidth = 800
  naturalHeight = 600
  set src(address: string) {
    const fate = pictureFates.get(address) ?? 'load'
    queueMicrotask(() => this.dispatchEvent(new Event(fate)))
  }
  async decode(): Promise<void> {}
}
