// The lint rule that has every stored picture loaded in one way.
import { fileURLToPath } from 'node:url'

const src = fileURLToPath(new URL('../src/', import.meta.url))
/** These load through `showPicture`, or show what the device has made. */
const loaders = /^(common\/media|board|noteboard|camera_picker)\//
/** What stored files are called. The app's own pictures are icons and names. */
const address = /url|address|path/i

function create(context) {
  const path = context.filename.replaceAll('\\', '/').replace(src.replaceAll('\\', '/'), '')
  return {
    JSXAttribute(node) {
      const element = node.parent.name.name
      if (node.name.name !== 'src' || loaders.test(path)) return
      const isAddress = address.test(context.sourceCode.getText(node.value))
      if (element === 'OwnPicture' && isAddress)
        context.report({ node, message: 'Show a stored picture with <QorPicture>.' })
      if (element === 'img' && !path.endsWith('own_picture.tsx'))
        context.report({ node, message: 'Use <OwnPicture>, or <QorPicture> for a stored picture.' })
    },
    NewExpression(node) {
      if (node.callee.name !== 'Image' || loaders.test(path)) return
      context.report({ node, message: 'Load a stored picture with loadPicture or showPicture.' })
    },
  }
}

export default { meta: { name: 'pictures' }, rules: { 'one-way': { create } } }
