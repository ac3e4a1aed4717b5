/*
 * Puts the player's choices of speed, quality and video behind buttons, in one sheet on the page
 * and in separate popups in full screen. The choices are built from `playback` at the moment of
 * the tap, so they reflect the video then loaded. Popups go through `show`, which remembers the
 * latest layer so that it can be closed along with the buttons.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import type { ZVLayer } from '../../../kit/navigation/zv_navigator'
import { ZVPopup } from '../../../kit/sheets/zv_popup'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { VHSpeedPicker } from '../controls/vh_speed_picker'
import { VHSpeedQualityPicker } from '../controls/vh_speed_quality_picker'
import { qualityChoice, speedChoice, type VideoChoice } from '../controls/video_choices'
import { VideoButton, VideoTextButton } from '../controls/video_player_view'
import { VHVideoPicker } from './vh_video_list_page'
import type { VideoPlaylistState } from './video_playlist_state'

/** Speed and quality while the video is a part of the page. */
export function MoreButton({ state }: { state: VideoPlaylistState }) {
  const { playback } = state.player
  const showSheet = () => {
    const [speeds, tracks] = [speedChoice(playback), qualityChoice(playback)]
    // Without a choice of quality the tap opens nothing, not even the speeds.
    if (tracks) ZVSheet.sheet(() => <VHSpeedQualityPicker speeds={speeds} tracks={tracks} />)
  }
  return <VideoButton icon="video_tool_more" label="更多" onClick={showSheet} />
}

/** Speed, quality and playlist while the video fills the screen. */
export function FullScreenTools({ state }: { state: VideoPlaylistState }) {
  const { playback } = state.player
  const popup = useRef<ZVLayer>(undefined)
  // when the device is turned, a popup goes with its button
  useEffect(() => () => popup.current?.close(), [])
  const show = (view: ReactNode, duration: number) => {
    popup.current = ZVPopup.showMenu(() => view, { duration, closesOnBack: true })
  }
  // The comma in `<T,>` keeps the parser from reading a JSX tag.
  const offer = <T,>(choice: VideoChoice<T> | undefined, button: Element) => {
    const { left, width } = button.getBoundingClientRect()
    // Distance from the window's right edge to the button's middle: 800 wide, left 600, width 60
    // gives 800 - 600 - 30 = 170.
    const fromRight = window.innerWidth - left - width / 2
    if (choice) show(<VHSpeedPicker choice={choice} fromRight={fromRight} />, 100)
  }
  return (
    <>
      <VideoTextButton text="倍速" onClick={(button) => offer(speedChoice(playback), button)} />
      <VideoTextButton text="清晰度" onClick={(button) => offer(qualityChoice(playback), button)} />
      {state.hasList && (
        <VideoTextButton text="列表" onClick={() => show(<VHVideoPicker state={state} />, 300)} />
      )}
    </>
  )
}
