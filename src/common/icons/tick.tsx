import { OwnPicture } from '../../kit/frame/own_picture'
const pictures = { true: '_select', false: '', mixed: '_mixed', disabled: '_gray' }

/** The round box before something that can be chosen. The control around it tells its state. */
export function Tick({ mark, size = 20 }: { mark: boolean | 'mixed' | 'disabled'; size?: number }) {
  return (
    <OwnPicture
      src={`images/correct_option${pictures[`${mark}`]}.svg`}
      alt=""
      width={size}
      height={size}
    />
  )
}
