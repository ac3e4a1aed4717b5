/*
 * Shows the form for a new complaint: a text with pictures, and an optional phone number. Input
 * goes straight into the state, the text through the editor's draft and the number through
 * typeNumber. The submit button calls commitData, and the page closes only if that reports a save.
 */
import { observer } from 'mobx-react-lite'
import { dropFocus } from '../../../../common/input/drop_focus'
import { ZVTextFieldEmojiFormatter } from '../../../../common/input/zv_text_field_emoji_formatter'
import { ZVSingleBtnView } from '../../../../kit/buttons/zv_single_btn_view'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { PictureForm } from '../../../homework/media/picture_form'
import { SuggestionEditor } from '../suggestion_editor'
import { SuggestReplyAddPageState } from './suggest_reply_add_page_state'
import './suggest_reply_add_page.css'

/**
 * Made once for the module, so the editor is given the same array at each drawing.
 */
const formatters = [new ZVTextFieldEmojiFormatter()]

/** A new complaint or suggestion to the school. */
export const SuggestReplyAddPage = observer(function SuggestReplyAddPage() {
  const state = useScreenState(() => new SuggestReplyAddPageState())
  const layer = useLayer()
  // If a check or the save fails, the page stays open and the input can be corrected.
  const commit = () => {
    dropFocus()
    void state.commitData().then((isSaved) => isSaved && layer.close())
  }
  // The button has no callback while the text is empty; the phone number is judged only on
  // submitting.
  const bar = (
    <ZVSingleBtnView
      title="提交"
      bgColor="var(--main-color)"
      callBack={state.draft.content.text ? commit : undefined}
    />
  )
  return (
    <PictureForm title="投诉建议" bar={bar}>
      <section>
        <SuggestionEditor
          draft={state.draft}
          hint="请输入您的咨询内容或建议..."
          height={250}
          formatters={formatters}
        />
      </section>
      <section>
        <label className="suggest-reply-add-page__phone">
          联系方式
          <input
            inputMode="numeric"
            autoComplete="tel-national"
            placeholder="请输入手机号码（选填）"
            value={state.phoneNumber}
            onChange={(event) => state.typeNumber(event.target.value)}
          />
        </label>
      </section>
    </PictureForm>
  )
})
