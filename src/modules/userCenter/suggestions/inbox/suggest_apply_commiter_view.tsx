/*
 * Draws the dialog with a submitter's name and phone numbers and, depending on the source, a class
 * or a list of children. Students get a class row, filled by a lookup; parents get the children
 * chosen with the complaint; teachers get neither. The view is an observer because the class may
 * arrive after the first drawing.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { SubmitterClass } from './submitter_class'
import type { ChildBean, InboxEntry } from './suggest_apply_bean'
import '../suggestion_texts.css'
import './suggest_apply_commiter_view.css'

/** Who has sent a complaint, and how to reach them. */
export const SuggestApplyCommiterView = observer(function SuggestApplyCommiterView(
  entry: InboxEntry,
) {
  const { source, model } = entry
  // Made for every source, since a hook may not be called conditionally; its open sends a request
  // for students only.
  const submitterClass = useScreenState(() => new SubmitterClass(entry))
  const layer = useLayer()
  const isParent = source === 'PARENT'
  return (
    <div className="commiter-view">
      <h2>提交人信息</h2>
      <ZVInkWell label="关闭" className="commiter-view__close" callBack={() => layer.close()}>
        <OwnPicture src="images/icon_delete.svg" alt="" width={12} height={12} />
      </ZVInkWell>
      <div className={isParent ? 'commiter-view__parent' : 'suggestion-box'}>
        <Row label={isParent ? '家长昵称' : '姓名'} value={model.suggestUser.name} />
        {source === 'STUDENT' && <Row label="班级" value={submitterClass.text} />}
        <Row label="绑定手机" value={model.suggestUser.phoneNumber} />
        <Row label="联系方式" value={model.phoneNumber || '-'} />
      </div>
      {isParent && (
        <>
          <h3>提交反馈时选中的子女信息：</h3>
          <ZVPopupList className="commiter-view__children">
            {model.childInfos.map((child) => (
              <ChildInfoCell key={child.id} child={child} />
            ))}
          </ZVPopupList>
        </>
      )}
    </div>
  )
})

/**
 * The className already has the grade name in front, joined when the bean was read, so nothing is
 * added here.
 */
function ChildInfoCell({ child }: { child: ChildBean }) {
  return (
    <div className="suggestion-box">
      <Row label="姓名" value={child.name} />
      <Row label="学校" value={child.schoolName} />
      <Row label="班级" value={child.className} />
    </div>
  )
}

/**
 * Expects text ready to show. An empty value leaves the label standing alone, as in the class row
 * before the lookup has answered.
 */
function Row({ label, value }: { label: string; value: string }) {
  return (
    <p className="commiter-view__row">
      <span>{label}：</span>
      {value}
    </p>
  )
}
