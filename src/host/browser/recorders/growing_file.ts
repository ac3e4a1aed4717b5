interface Part {
  data: Uint8Array<ArrayBuffer>
  /** From there on it replaces what was written before. */
  position: number
}

/** A file in parts, which the browser may keep on the disk. */
export class GrowingFile {
  content: Blob
  readonly stream: WritableStream<Part>

  constructor(type: string) {
    this.content = new Blob([], { type })
    this.stream = new WritableStream({
      write: ({ data, position }) => {
        const { content } = this
        const parts = [content.slice(0, position), data, content.slice(position + data.length)]
        this.content = new Blob(parts, { type })
      },
    })
  }
}
