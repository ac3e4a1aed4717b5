/*
 * Shows the quick comments in a sheet and hands the chosen one to the caller. One
 * `AHEasyCommentState` is shared by the rows, the actions in the header, the foot and the dialog
 * for a new comment. `isEditing` changes what a tap on an own row does: it selects the row instead
 * of choosing its text. Built-in comments can be chosen but not edited, so they take no taps
 * meanwhile.
 */
import { observer } from 'mobx-react-lite'
import { Tick } from '../../common/icons/tick'
import { QorTextDialog } from '../../common/input/qor_text_dialog'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../kit/life/use_screen_state'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVCommonSheet } from '../../kit/sheets/zv_common_sheet'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { AHButtons } from '../ah_buttons'
import { AHEasyCommentState, builtInComments } from './ah_easy_comment_state'
import './ah_easy_comment_view.css'

interface StateProps {
  state: AHEasyCommentState
}

/** The sheet of ready-made comments: the teacher's own, and five that everybody has. */
export const AHEasyCommentView = observer(function AHEasyCommentView(props: {
  commentCallback: (text: string) => void
}) {
  const layer = useLayer()
  const state = useScreenState(() => new AHEasyCommentState())
  const { isEditing } = state
  // Rows have no click gap, so a second tap may follow the one that closed the sheet. The check
  // keeps it from adding a comment again.
  const choose = (text: string) => {
    if (layer.isLive) props.commentCallback(text)
    layer.close()
  }
  // Own rows are keyed by place, which stays the same when other rows are hidden. Outside editing
  // `isSelected` is undefined rather than false, since false would draw an empty tick.
  return (
    <ZVCommonSheet title="快捷评语" headerRow={<Actions state={state} />} height={450}>
      <div className="ah-easy-comment">
        <ZVPopupList className="ah-easy-comment__rows">
          {state.rows.map(({ place, text }) => (
            <Row
              key={place}
              text={text}
              isSelected={isEditing ? state.selected.has(place) : undefined}
              callBack={() => (isEditing ? state.toggle(place) : choose(text))}
            />
          ))}
          {builtInComments.map((text) => (
            <Row key={text} text={text} callBack={isEditing ? undefined : () => choose(text)} />
          ))}
        </ZVPopupList>
        <Foot state={state} />
      </div>
    </ZVCommonSheet>
  )
})

/**
 * The title is also the key, so buttons shown side by side need different titles.
 */
const button = (title: string, callBack: () => unknown) => (
  <ZVInkWell key={title} callBack={callBack}>
    {title}
  </ZVInkWell>
)

/**
 * While the list is first loading there is no button. A failure offers the reload; a loaded list
 * can be edited, and then cancelling and finishing take the place of that button.
 */
const Actions = observer(function Actions({ state }: StateProps) {
  return (
    <div className="ah-easy-comment__actions">
      {state.own.status === 'failed' && button('重新加载', () => state.own.reload())}
      {state.canChange && !state.isEditing && button('编辑', () => state.edit())}
      {state.isEditing && button('取消', () => state.endEditing())}
      {state.isEditing && button('完成', () => state.finishEditing())}
    </div>
  )
})

/** Without a `callBack` it is a built-in comment while the others are edited. */
function Row(props: {
  text: string
  isSelected?: boolean | undefined
  callBack: (() => void) | undefined
}) {
  const { text, isSelected, callBack } = props
  // There are three looks: no tick when the row can be chosen, a tick on or off while it can be
  // selected, and a disabled tick when it has no callback.
  return (
    <ZVInkWell callBack={callBack} clickGap={0} pressed={isSelected}>
      {(isSelected !== undefined || !callBack) && (
        <Tick mark={callBack ? isSelected === true : 'disabled'} />
      )}
      {text}
    </ZVInkWell>
  )
}

/**
 * An undefined callback makes the button faint: deleting waits for a selection, adding for a
 * loaded list. The dialog gets this same state, so a comment saved there appears among the rows
 * behind it.
 */
const Foot = observer(function Foot({ state }: StateProps) {
  const add = () => ZVDialog.show(() => <AHCommentAddView state={state} />)
  const remove = state.selected.size > 0 ? () => state.deleteSelected() : undefined
  return state.isEditing ? (
    <AHButtons title="删除" callBack={remove} clickGap={0} />
  ) : (
    <AHButtons title="添加自定义评语" callBack={state.canChange ? add : undefined} clickGap={300} />
  )
})

/** It stays, with its text, until that is saved. */
function AHCommentAddView({ state }: StateProps) {
  const layer = useLayer()
  // `add` gives false for blank text, a list not loaded or a failed save; the dialog then stays
  // open for another try.
  const confirm = async (text: string) => {
    if (await state.add(text)) layer.close()
  }
  return (
    <QorTextDialog
      title="添加自定义评语"
      placeholder="请输入"
      maxLength={50}
      onConfirm={(text) => void confirm(text)}
    />
  )
}
