/*
 * Lets the user pick a speed and a quality as drafts and hands both on when the bar confirms. Each
 * grid receives the original choice with its selected item and its callback replaced by the local
 * draft, so a tap in a grid changes state here alone. Closing the layer in another way discards
 * the drafts.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { FilterOptionGrid } from '../../../global/filter/filter_option_grid'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import type { VHTrackModel } from '../player/vh_track_model'
import type { VideoChoice } from './video_choices'
import './vh_speed_quality_picker.css'

interface VHSpeedQualityPickerProps {
  speeds: VideoChoice<number>
  tracks: VideoChoice<VHTrackModel>
}

/** The sheet for speed and quality. Nothing reaches the player before "确定". */
export function VHSpeedQualityPicker({ speeds, tracks }: VHSpeedQualityPickerProps) {
  const layer = useLayer()
  // Read on the first render only: a later change of the choice from outside doesn't move the
  // draft.
  const [speed, setSpeed] = useState(speeds.selectedItem)
  const [track, setTrack] = useState(tracks.selectedItem)
  const confirm = () => {
    // Both are handed on even if unchanged, and before the layer closes.
    speeds.onSelect(speed)
    tracks.onSelect(track)
    layer.close()
  }
  return (
    <div className="vh-speed-quality-picker">
      <ZVPopupList className="vh-speed-quality-picker__grids">
        <Grid {...speeds} selectedItem={speed} onSelect={setSpeed} />
        <Grid {...tracks} selectedItem={track} onSelect={setTrack} />
      </ZVPopupList>
      <ZVConfirmBar onConfirm={confirm} btnMargin={14} />
    </div>
  )
}

const Grid = observer(function Grid<T>(choice: VideoChoice<T>) {
  // The grid works with string codes, so an item's index stands for it: the third item has code
  // "2". Selecting turns the code back into the item.
  const option = (item: T) => ({
    code: String(choice.items.indexOf(item)),
    name: choice.label(item),
  })
  return (
    <FilterOptionGrid
      label={choice.title}
      columns={QorCommonUiSetting.instance.rowCount}
      options={choice.items.map(option)}
      selected={option(choice.selectedItem)}
      onSelected={({ code }) => choice.onSelect(choice.items[Number(code)] as T)}
    />
  )
})
