/*
 * Shows a form in which the school answers a complaint, with the complaint and its submitter's
 * details underneath. The page arguments carry the complaint, the tab it came from and the
 * decision already chosen on the way here. What is typed lives in the state's draft; the confirm
 * bar sends it through the state, and a successful save closes the layer.
 */
import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../../../common/format/time_utils'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../../kit/sheets/zv_confirm_bar'
import { PictureForm } from '../../../homework/media/picture_form'
import { SuggestionEditor } from '../suggestion_editor'
import { HDThumbnails } from '../../../homework/media/hd_thumbnails'
import { HandleSuggestionPageState } from './handle_suggestion_page_state'
import type { InboxEntry } from './suggest_apply_bean'
import '../suggestion_texts.css'

/** The school's answer to one complaint, which stands below it. */
export const HandleSuggestionPage = observer(function HandleSuggestionPage({
  args,
}: PageProps<'/HandleSuggestionPage'>) {
  const state = useScreenState(() => new HandleSuggestionPageState(args))
  const layer = useLayer()
  // A false result leaves the page open, so the answer can be corrected or sent again.
  const commit = () => void state.commitData().then((isSaved) => isSaved && layer.close())
  // While the draft has no text the bar gets no confirm callback.
  const bar = (
    <ZVConfirmBar
      leftBorderColor="var(--main-color)"
      leftTextColor="var(--main-color)"
      onConfirm={state.draft.content.text ? commit : undefined}
    />
  )
  return (
    <PictureForm title={args.handle ? '处理' : '不处理'} bar={bar}>
      <section>
        <h2 className="suggestion-heading">处理结果</h2>
        <SuggestionEditor draft={state.draft} hint="请输入内容" height={200} />
      </section>
      <section>
        <h2 className="suggestion-heading">内容</h2>
        <div className="suggestion-box">
          <p className="suggestion-text">{args.model.comment}</p>
          <HDThumbnails urls={args.model.fileUrls} />
        </div>
        {paragraphsOf(args, state.submitterClass.text).map((lines, index) => (
          <p key={index} className="suggestion-note suggestion-note--lines">
            {lines.map((line) => (
              <span key={line}>{line}</span>
            ))}
          </p>
        ))}
      </section>
    </PictureForm>
  )
})

/**
 * Builds groups of lines, each drawn as one paragraph. A parent with two children gives five
 * groups: the submitter, the caption, one per child, and the name again. The lines are also the
 * React keys within their paragraph, so no two in a group may be equal.
 */
function paragraphsOf({ source, model }: InboxEntry, classText: string): string[][] {
  const { name, phoneNumber } = model.suggestUser
  const children = model.childInfos.map((child) => [
    `姓名: ${child.name}`,
    `学校: ${child.schoolName}`,
    `班级: ${child.className}`,
  ])
  // The class line exists for students only, and stays blank after its label until the lookup has
  // answered.
  const submitter = [
    `提交人: ${name}`,
    ...(source === 'STUDENT' ? [`班级: ${classText}`] : []),
    `绑定手机: ${phoneNumber || '-'}`,
    `联系方式: ${model.phoneNumber || '-'}`,
    `提交时间: ${TimeUtils.formatDateTimeStamp(model.submitDatetime)}`,
  ]
  if (source !== 'PARENT') return [submitter]
  return [submitter, ['提交反馈时选中的子女信息'], ...children, [`姓名: ${name}`]]
}
