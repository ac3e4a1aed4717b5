/*
 * Draws the form in which a teacher writes or changes an announcement. The draft and the sending
 * live in AddAnnouncementPageState; the page binds the text field, the pictures and the button to
 * them, and gives publish the way to close the layer.
 */
import { observer } from 'mobx-react-lite'
import { ZVTextFieldEmojiFormatter } from '../../../common/input/zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from '../../../common/input/zv_text_field_length_formatter'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVSingleBtnView } from '../../../kit/buttons/zv_single_btn_view'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { DraftPictures, DraftText, PictureForm } from '../media/picture_form'
import { AddAnnouncementPageState } from './add_announcement_page_state'

/**
 * Built once outside the component, so that DraftText gets the same array at each render. The
 * callback tells the user about the limit of 150.
 */
const formatters = [
  new ZVTextFieldEmojiFormatter(),
  new ZVTextFieldLengthFormatter(150, () => ZVToast.show('最多可输入150字')),
]

/** A new announcement, or the change of one. */
export const AddAnnouncementPage = observer(function AddAnnouncementPage({
  args,
}: PageProps<'/AddAnnouncementPage'>) {
  const state = useScreenState(() => new AddAnnouncementPageState(args))
  const { draft } = state
  const layer = useLayer()
  // The state calls close a moment after success. A failed attempt leaves the page open with its
  // draft.
  const publish = () => void state.publish(() => layer.close())
  // The button gets no callback while the draft has neither pictures nor text other than white
  // space.
  const bar = (
    <ZVSingleBtnView
      title="发布"
      bgColor="var(--main-color)"
      radius={20}
      callBack={state.canPublish ? publish : undefined}
    />
  )
  return (
    <PictureForm title="发布公告" bar={bar}>
      <section>
        <DraftText draft={draft} hint="请输入文字内容" height={200} formatters={formatters} />
        {draft.pictures.length > 0 && (
          <DraftPictures draft={draft} columns={QorCommonUiSetting.instance.picRowCount} />
        )}
        <ZVSingleBtn label="添加图片" btnWidth={38} radius={8} callBack={() => draft.addPicture()}>
          <OwnPicture src="images/icon_add_pic.svg" alt="" width={38} height={38} />
        </ZVSingleBtn>
      </section>
    </PictureForm>
  )
})
