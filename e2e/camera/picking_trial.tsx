/*
 * Puts a small page on the app's navigator from which pictures can be attached through the real
 * picking code. The picked files come back as paths, are compressed, and appear as lines of name,
 * type and size. Tests can thus read from the page's text what compressing made of a picture.
 */
import { useState } from 'react'
import { type OnPicked, QorCameraAsset } from '../../src/common/device/qor_camera_asset'
import { compressPicture } from '../../src/common/media/compress_picture'
import { QorSafeStack } from '../../src/common/page/qor_safe_stack'
import { zvNavigator } from '../../src/kit/navigation/zv_navigator'
import { useLayer } from '../../src/kit/navigation/zv_navigator_view'

/** A screen that attaches up to two pictures at a time, and lists them as they would be uploaded. */
export function openTrial(): void {
  zvNavigator.push({ kind: 'page', transition: 'fade', duration: 0, build: () => <Trial /> })
}

function Trial() {
  // Ties the picking to this page's layer: the signal is handed on to `takePhoto`.
  const { signal } = useLayer()
  const [lines, setLines] = useState<string[]>([])
  // Lines keep the order of the files, whichever is compressed first, and replace those of the
  // last picking. If one file fails, the old lines stay.
  const add: OnPicked = (files) =>
    Promise.all(files.map(({ path }) => describe(path))).then(setLines)
  return (
    <QorSafeStack title="附件">
      <div>
        <button style={{ margin: 20 }} onClick={() => QorCameraAsset.takePhoto(2, add, { signal })}>
          添加图片
        </button>
        <ul>
          {lines.map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      </div>
    </QorSafeStack>
  )
}

async function describe(path: string): Promise<string> {
  const name = path.split('/').at(-1)
  const picture = await compressPicture(path)
  if (!picture) return `${name} -`
  // Measured on the compressed picture, not on the file that was picked.
  const { width, height } = await createImageBitmap(picture)
  return `${name} ${picture.type} ${width}×${height}`
}
