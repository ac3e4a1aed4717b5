/*
 * Lists the user's own complaints with their answers and offers a button for writing a new one.
 * Without access to the module it shows a notice instead, and neither the list nor the button is
 * drawn. The state supplies the access flag and the pages; the button opens another page, whose
 * successful save reaches this list through an event that the state listens for.
 */
import { QorEmptyView } from '../../../../common/load/qor_empty_view'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { HDThumbnails } from '../../../homework/media/hd_thumbnails'
import { SuggestionList, SuggestionResult, SuggestionStatus } from '../suggestion_views'
import type { SRModel } from './sr_model'
import { SuggestReplyPageState } from './suggest_reply_page_state'
import '../suggestion_texts.css'
import './suggest_reply_page.css'

/** The user's own complaints and suggestions, with the school's answers. */
export function SuggestReplyPage() {
  // Both fields are set when the state is made and not replaced later, so this component need not
  // be an observer itself.
  const { hasAccess, pages } = useScreenState(() => new SuggestReplyPageState())
  return (
    <QorSafeStack title="受理回复">
      {hasAccess ? (
        <>
          <SuggestionList pages={pages}>{(model) => <SRListCard model={model} />}</SuggestionList>
          <ZVInkWell
            label="投诉建议"
            className="suggest-reply-page__add"
            callBack={() => void QorRouter.jumpToPageWithNavigator('/SuggestReplyAddPage')}
          >
            <OwnPicture src="images/icon_suggestReply_button.svg" alt="" width={60} height={60} />
          </ZVInkWell>
        </>
      ) : (
        <QorEmptyView tip="未开通当前模块权限" />
      )}
    </QorSafeStack>
  )
}

/**
 * The time and the phone number are already display text, prepared when the model was read, with a
 * dash for a missing number. The answer depends on the remarks and not on isSolved, so a solved
 * complaint without remarks shows just its status.
 */
function SRListCard({ model }: { model: SRModel }) {
  return (
    <>
      <header>
        <OwnPicture src="images/icon_suggestReply_time.svg" alt="" width={14} height={14} />
        <p className="suggestion-note">{model.submitDatetime} 提交</p>
        <SuggestionStatus isSolved={model.isSolved} />
      </header>
      <p className="suggestion-text">{model.comment}</p>
      <HDThumbnails urls={model.fileUrls} />
      <p className="suggestion-note">联系方式: {model.phoneNumber}</p>
      {model.remarks && (
        <SuggestionResult remarks={model.remarks} remarkFileUrls={model.remarkFileUrls} />
      )}
    </>
  )
}
