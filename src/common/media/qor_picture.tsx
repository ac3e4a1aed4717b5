import { type ComponentProps, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { showPicture } from './show_picture'

interface QorPictureProps extends Omit<
  ComponentProps<'img'>,
  'src' | 'srcSet' | 'crossOrigin' | 'ref' | 'onLoad' | 'onError'
> {
  /** An address, or a picture that only the device has. Absent: the element keeps its place. */
  source: string | Blob | undefined
  onLoad?: (image: HTMLImageElement) => void
  onError?: (image: HTMLImageElement) => void
}

/** The `<img>` for every picture that doesn't belong to the app itself. */
export function QorPicture(props: QorPictureProps) {
  // an element that gets another address shows the old picture until the new one has come
  return (
    <Picture
      key={typeof props.source === 'string' ? props.source : typeof props.source}
      {...props}
    />
  )
}

function Picture({ source, onLoad, onError, alt = '', ...rest }: QorPictureProps) {
  const element = useRef<HTMLImageElement>(null)
  const tell = useEffectEvent((image: HTMLImageElement, hasCome: boolean) => {
    // a figure without a background is dark ink, and may lie on black
    if (hasCome) image.style.backgroundColor = 'white'
    const listener = hasCome ? onLoad : onError
    listener?.(image)
  })
  useLayoutEffect(() => {
    const image = element.current
    if (!image || source === undefined) return undefined
    const address = typeof source === 'string' ? source : URL.createObjectURL(source)
    const end = new AbortController()
    void showPicture(image, address, end.signal).then(
      (hasCome) => !end.signal.aborted && tell(image, hasCome),
    )
    return () => {
      end.abort()
      if (source instanceof Blob) URL.revokeObjectURL(address)
    }
  }, [source])
  return <img ref={element} alt={alt} {...rest} />
}
