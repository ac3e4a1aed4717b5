/** A question with its formulas. The colours have 32 bits: alpha, red, green, blue. */
export interface QorSNBFormulaPage {
  /** As the server sent it. */
  readonly html: string
  /** Behind the text, where it hides the paper's lines. */
  readonly backgroundColor: number
}

/** Pictures that are loaded already, side by side or one below the other at their own size. */
export interface QorSNBSheets {
  readonly pictures: readonly HTMLImageElement[]
  readonly isHorizontal: boolean
}

/** Where a background or an inserted picture comes from. */
export type QorStuNoteBoardImageModel =
  | { readonly imageType: 'int'; readonly imageResource: Uint8Array }
  | { readonly imageType: 'file'; readonly imageResource: Blob }
  | { readonly imageType: 'filePath' | 'net'; readonly imageResource: string }
  | { readonly imageType: 'web'; readonly imageResource: QorSNBFormulaPage }
  | { readonly imageType: 'sheets'; readonly imageResource: QorSNBSheets }

export const QorStuNoteBoardImageModel = {
  /** A text is an address when it names a scheme, and the path of one of the host's files otherwise. */
  initWithResource(
    this: void,
    imageResource: Uint8Array | Blob | string | QorSNBFormulaPage | QorSNBSheets,
  ): QorStuNoteBoardImageModel {
    if (typeof imageResource === 'string') {
      return { imageType: /^[a-z]+:/i.test(imageResource) ? 'net' : 'filePath', imageResource }
    }
    if (imageResource instanceof Uint8Array) return { imageType: 'int', imageResource }
    if (imageResource instanceof Blob) return { imageType: 'file', imageResource }
    if ('html' in imageResource) return { imageType: 'web', imageResource }
    return { imageType: 'sheets', imageResource }
  },
}
