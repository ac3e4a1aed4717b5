/*
 * Draws a single complaint for the inbox list: its submitter, text, time and pictures, then a part
 * that depends on whether it is solved. A solved complaint shows the remarks with their time and
 * author; an unsolved one offers two decisions, which lead to the page where the answer is
 * written. The info button opens the submitter's details in a dialog. The dialog and the decisions
 * both receive the whole entry, because they need the source as well as the complaint.
 */
import { TimeUtils } from '../../../../common/format/time_utils'
import { QorPortrait } from '../../../../common/people/qor_portrait'
import { ZVDialog } from '../../../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { HDThumbnails } from '../../../homework/media/hd_thumbnails'
import { SuggestionResult, SuggestionStatus } from '../suggestion_views'
import type { Handling, InboxEntry } from './suggest_apply_bean'
import { SuggestApplyCommiterView } from './suggest_apply_commiter_view'
import '../suggestion_texts.css'
import './suggest_apply_bean_cell.css'

/** One complaint in the inbox: with its answer, or with the two ways to give one. */
export function SuggestApplyBeanCell(entry: InboxEntry) {
  // A complaint solved with empty remarks gets neither closing part: no result, as there is
  // nothing to quote, and no buttons, as it is already decided.
  const { model } = entry
  return (
    <>
      <header>
        <QorPortrait name={model.suggestUser.name} size={25} />
        <strong>{model.suggestUser.name}</strong>
        <ZVInkWell
          label="提交人信息"
          className="suggest-apply-cell__info"
          callBack={() => ZVDialog.show(() => <SuggestApplyCommiterView {...entry} />)}
        >
          <OwnPicture src="images/explain.svg" alt="" width={16} height={16} />
        </ZVInkWell>
        <SuggestionStatus isSolved={model.isSolved} />
      </header>
      <p className="suggestion-text">{model.comment}</p>
      <p className="suggestion-note">
        提交时间: {TimeUtils.formatDateTimeStamp(model.submitDatetime)}
      </p>
      <HDThumbnails urls={model.fileUrls} />
      {model.isSolved && model.remarks && (
        <SuggestionResult remarks={model.remarks} remarkFileUrls={model.remarkFileUrls}>
          <p className="suggestion-note">
            {TimeUtils.formatDateTimeStamp(model.remarkDatetime)} {model.remarkUser.name} 处理
          </p>
        </SuggestionResult>
      )}
      {!model.isSolved && (
        <div className="suggest-apply-cell__decisions">
          <Decision {...entry} handle />
          <Decision {...entry} handle={false} />
        </div>
      )}
    </>
  )
}

/**
 * The props double as the page arguments: the entry with handle added is passed on as it is. The
 * same flag picks the icon and the label.
 */
function Decision(handling: Handling) {
  const open = () =>
    void QorRouter.jumpToPageWithNavigator('/HandleSuggestionPage', { arguments: handling })
  return (
    <ZVInkWell callBack={open}>
      <OwnPicture
        src={`images/${handling.handle ? 'slices' : 'no_slices'}.svg`}
        alt=""
        width={16}
        height={16}
      />
      {handling.handle ? '处理' : '不处理'}
    </ZVInkWell>
  )
}
