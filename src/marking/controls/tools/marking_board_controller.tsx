import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { MarkingGate } from '../marking_gate'
import type { MarkingUINotify, MBCButtonModel, MBCButtonName } from '../marking_ui_notify'
import './marking_board_controller.css'

interface MarkingBoardControllerProps {
  notify: MarkingUINotify
  /** All tools but the pen change the answer, and none that nobody has looked at. */
  gate: MarkingGate
  /** Told every tap on a tool that counts, and whether it is on now. */
  callBack: (name: MBCButtonName, selected: boolean) => void
}

/**
 * The strip of tools over the answer board. Its last button slides the others away through the left
 * edge, and back; meanwhile it shows the first of them, the pen, and whether it draws.
 */
export const MarkingBoardController = observer(function MarkingBoardController({
  notify,
  gate,
  callBack,
}: MarkingBoardControllerProps) {
  const { boardControllerButtons, boardControllerShow: isOut } = notify
  const tools = boardControllerButtons.filter(({ show }) => show)
  const [first] = tools
  if (!first) return null
  return (
    <div className={`marking-board-controller ${isOut ? '' : 'marking-board-controller--in'}`}>
      <div className="marking-board-controller__tools" inert={!isOut}>
        {tools.map((tool) => (
          <Tool
            key={tool.name}
            tool={tool}
            gate={tool.name === 'pen' ? undefined : gate}
            tap={() => callBack(tool.name, notify.tapTool(tool.name))}
          />
        ))}
      </div>
      <ZVInkWell
        callBack={() => notify.change({ boardControllerShow: !isOut })}
        clickGap={0}
        label={isOut ? '收起工具' : '展开工具'}
        className="marking-board-controller__tool marking-board-controller__slide"
      >
        <OwnPicture src={`images/${isOut ? 'wb_func_hide' : imageOf(first)}.svg`} alt="" />
      </ZVInkWell>
    </div>
  )
})

function imageOf({ selected, selectedImage, normalImage }: MBCButtonModel): string {
  return selected ? selectedImage : normalImage
}

const Tool = observer(function Tool(props: {
  tool: MBCButtonModel
  gate: MarkingGate | undefined
  tap: () => void
}) {
  const { tool, gate, tap } = props
  const { label, selected, normalImage, selectedImage } = tool
  const isSwitch = normalImage !== selectedImage
  return (
    <ZVInkWell
      callBack={() => (!gate || gate.takesTouch()) && tap()}
      hasOwnJudge
      label={label}
      pressed={isSwitch ? selected : undefined}
      className="marking-board-controller__tool"
    >
      <OwnPicture src={`images/${imageOf(tool)}.svg`} alt="" data-tool={tool.name} />
    </ZVInkWell>
  )
})
