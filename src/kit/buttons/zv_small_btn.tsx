import { ZVSingleBtn, type ZVSingleBtnProps } from './zv_single_btn'
import './zv_small_btn.css'

type ZVSmallBtnProps = Pick<
  ZVSingleBtnProps,
  'callBack' | 'nullCallBack' | 'nullClickGray' | 'className' | 'children'
>

/**
 * A button with a small face that reacts as high as a finger needs it. It takes that room, so that
 * neighbours never lie over each other. The class is the face's.
 */
export function ZVSmallBtn({ className = '', children, ...button }: ZVSmallBtnProps) {
  return (
    <ZVSingleBtn {...button} className="zv-small-btn">
      <span className={`zv-small-btn__face ${className}`}>{children}</span>
    </ZVSingleBtn>
  )
}
