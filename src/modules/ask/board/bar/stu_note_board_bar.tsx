/*
 * Draws the toolbar of a board page and turns its taps into calls on the shared bar state. A tap
 * on a tool goes to `tapTool`, and when that answers with a menu, the menu is opened. The clear
 * button skips this step and opens its menu directly, as it is no tool that could stay selected.
 */
import { observer } from 'mobx-react-lite'
import { useLayerSignal } from '../../../../kit/navigation/zv_navigator_view'
import { BarButton, type ImageSources, showBarMenu } from './stu_note_bar_menus'
import type { BarMenu, BarTool, StuNoteBoardBarState } from './stu_note_board_bar_state'
import './stu_note_board_bar.css'

interface StuNoteBoardBarProps extends ImageSources {
  state: StuNoteBoardBarState
}

/** The tools of the board pages. */
export const StuNoteBoardBar = observer(function StuNoteBoardBar({
  state,
  ...sources
}: StuNoteBoardBarProps) {
  const { isRecording, status } = state.recorder
  // The hook has to run during rendering; `openMenu` runs later, in a tap, where no hook may be
  // called.
  const signal = useLayerSignal()
  const openMenu = (menu: BarMenu) => showBarMenu(menu, state, sources).closeWith(signal)
  // The tool's type also names its icon, so a new tool needs a matching picture.
  const tool = (type: BarTool, label: string) => (
    <BarButton
      icon={type}
      label={label}
      pressed={state.currentType === type}
      onTap={() => {
        const menu = state.tapTool(type)
        if (menu) openMenu(menu)
      }}
    />
  )
  // One button both starts and stops. In any status but `idle` and `recording` it gets no handler.
  const record = () => void (isRecording ? state.stopRecording() : state.videoHandle())
  return (
    <div className="stu-note-board-bar" role="toolbar">
      {tool('pen', '画笔')}
      {tool('sharp', '直线')}
      {tool('eraser', '橡皮')}
      <BarButton icon="clear" label="清空" onTap={() => openMenu('clear')} />
      {tool('image', '图片')}
      <hr />
      <BarButton
        icon={isRecording ? 'recording' : 'video'}
        label={isRecording ? '结束录屏' : '开始录屏'}
        onTap={status === 'idle' || status === 'recording' ? record : undefined}
      />
      <hr />
      <BarButton
        icon="touch"
        label="手指书写"
        pressed={state.touchEnable}
        onTap={() => state.toggleTouch()}
      />
    </div>
  )
})
