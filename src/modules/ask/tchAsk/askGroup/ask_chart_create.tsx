/*
 * Renders the form for a group's name and members, for creating as well as for editing. Typing,
 * removing and adding go through `AskChartCreateState`, and this observer redraws from it.
 * Confirming calls its `save`, and the topic that comes back is passed on: an edit returns it to
 * whoever opened this page, a creation opens the chat list with it.
 */
import { observer } from 'mobx-react-lite'
import { QorCommonTextField } from '../../../../common/input/qor_common_text_field'
import { QorEmptyView } from '../../../../common/load/qor_empty_view'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import type { QorColumn } from '../../../../common/table/qor_table'
import { QorTableList } from '../../../../common/table/qor_table_list'
import { ZVDoubleBtnView } from '../../../../kit/buttons/zv_double_btn_view'
import { doubleTapTime } from '../../../../kit/buttons/tapped_control'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import type { QorAskUser } from '../../model/qor_ask_user'
import { AskChartCreateState } from './ask_chart_create_state'
import './ask_group.css'

/** Makes a topic into a discussion group, or edits its group. */
export const AskChartCreate = observer(function AskChartCreate({
  args,
}: PageProps<'/AskChartCreate'>) {
  const layer = useLayer<'/AskChartCreate'>()
  const state = useScreenState(() => new AskChartCreateState(args))
  const isEdit = args.type === 'edit'
  // `save` gives undefined for an empty name, a failed request or a topic that is gone. The form
  // then stays open with its input intact, so the user can try again.
  const save = async () => {
    const model = await state.save()
    if (!model) return
    if (isEdit) layer.close({ model })
    else void QorRouter.jumpToPageWithNavigator('/AskChatListPage', { arguments: model })
  }
  return (
    <QorSafeStack title={isEdit ? '编辑讨论组' : '创建讨论组'}>
      <div className="ask-group">
        <div className="ask-group__card">
          <div className="ask-group__name">
            <QorCommonTextField
              title="讨论组名称"
              hintText="请输入最多30个字"
              maxLength={30}
              value={state.groupName}
              onChanged={(name) => state.rename(name)}
            />
          </div>
          <div className="ask-group__bar ask-group__bar--heading">
            <h2>讨论组成员</h2>
            <span>
              共<em>{state.members.length}</em>人
            </span>
          </div>
          <QorTableList columns={columnsOf(state)} rows={state.members} className="ask-group__list">
            <QorEmptyView tip="暂无成员" />
          </QorTableList>
        </div>
        <ZVDoubleBtnView
          leftBtnTitle="添加成员"
          leftCallBack={() => void state.addMembers()}
          rightBtnTitle={isEdit ? '确认编辑' : '确认创建'}
          rightCallBack={() => void save()}
          btnMargin="8px 14px"
        />
      </div>
    </QorSafeStack>
  )
})

/**
 * The columns are built on each render of the page, because the last one closes over the state and
 * its look depends on the current members.
 */
function columnsOf(state: AskChartCreateState): QorColumn<QorAskUser>[] {
  const remove = (member: QorAskUser) => {
    // Compared by object and by position: with members A and B in a group that is not free, A is
    // the grey one.
    const isGrey = !state.freeGroup && member === state.members[0]
    return (
      <ZVInkWell
        callBack={() => state.remove(member)}
        // the table writes the next member into the same row
        clickGap={doubleTapTime}
        className={`ask-group__remove ${isGrey ? 'ask-group__remove--grey' : ''}`}
      >
        移除
      </ZVInkWell>
    )
  }
  // An empty `stuNo` shows as '-' so that the cell isn't blank. The last cell is `remove` itself,
  // which needs the whole member and not a copy of its fields, because the state finds it by
  // object.
  return [
    { title: '姓名', cell: ({ name }) => name },
    { title: '班级', cell: ({ className }) => className },
    { title: '学号', cell: ({ stuNo }) => stuNo || '-', flex: 1.3 },
    { title: '操作', cell: remove, flex: 0.8 },
  ]
}
