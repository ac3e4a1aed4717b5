/*
 * Shows one of three launch pictures, chosen by the browser from screen width and orientation, and
 * ties a MyHomePageState to this component.
 */
import { useScreenState } from '../kit/life/use_screen_state'
import sizes from '../kit/screen_sizes.json'
import { OwnPicture } from '../kit/frame/own_picture'
import { MyHomePageState } from './my_home_page_state'
import './my_home_page.css'

/**
 * The browser takes the first source that matches, so the landscape one has to stand before the
 * plain tablet one.
 */
const tablet = `(width > ${sizes.tabletAbove}px)`

/** The launch image, until the first screen covers it. */
export function MyHomePage() {
  useScreenState(() => new MyHomePageState())
  return (
    <picture>
      <source
        media={`${tablet} and (orientation: landscape)`}
        srcSet="images/launch_image_horizontal.svg"
      />
      <source media={tablet} srcSet="images/launch_img_ipad.svg" />
      <OwnPicture className="my-home-page__image" src="images/launch_img.svg" alt="" />
    </picture>
  )
}
