import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { dropFocus } from '../../../common/input/drop_focus'
import type { QorInputFormatter } from '../../../common/input/qor_input_formatter'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { maxPictures, type SuggestionDraft } from './suggestion_draft'
import { PictureGrid, previewPictures } from '../../homework/media/hd_thumbnails'
import './suggestion_editor.css'

/** The frame of a screen with an editor: blocks that scroll above a bar. */
export function SuggestionForm(props: { title: string; bar: ReactNode; children: ReactNode }) {
  return (
    <QorSafeStack title={props.title}>
      <div className="suggestion-form">
        <div className="suggestion-form__blocks">{props.children}</div>
        {props.bar}
      </div>
    </QorSafeStack>
  )
}

interface SuggestionEditorProps {
  draft: SuggestionDraft
  hint: string
  /** Of the text field. */
  height: number
  formatters?: readonly QorInputFormatter[]
}

/** A text and up to three pictures. While the user types, a tap elsewhere only ends that. */
export const SuggestionEditor = observer(function SuggestionEditor(props: SuggestionEditorProps) {
  const { draft, hint, height, formatters = [] } = props
  const [isTyping, setIsTyping] = useState(false)
  const field = useInputFormatters(draft.text, (text) => draft.type(text), formatters)
  return (
    <>
      {isTyping && (
        <div
          className="suggestion-editor__cover"
          onMouseDown={(event) => event.preventDefault()}
          onClick={dropFocus}
        />
      )}
      <textarea
        {...field}
        className="suggestion-editor__text"
        style={{ height }}
        aria-label={hint}
        placeholder={hint}
        maxLength={200}
        onFocus={() => setIsTyping(true)}
        onBlur={() => setIsTyping(false)}
      />
      <DraftPictures draft={draft} />
      <p className="suggestion-note">最多可上传{maxPictures}张图片</p>
    </>
  )
})

const DraftPictures = observer(function DraftPictures({ draft }: { draft: SuggestionDraft }) {
  const { pictures } = draft
  const contents = pictures.map(({ content }) => content)
  return (
    <PictureGrid gap={10}>
      {pictures.map((picture, index) => (
        <div key={picture.address} className="suggestion-editor__cell">
          <ZVInkWell
            label={`图片${index + 1}`}
            className="hd-thumbnail"
            callBack={() => previewPictures(contents, index)}
          >
            <img src={picture.address} alt="" />
          </ZVInkWell>
          <ZVInkWell
            label={`删除图片${index + 1}`}
            className="suggestion-editor__delete"
            callBack={() => draft.remove(picture)}
          >
            <img src="images/video_image_delete.svg" alt="" width={18} height={18} />
          </ZVInkWell>
        </div>
      ))}
      {pictures.length < maxPictures && (
        <div className="suggestion-editor__cell">
          <ZVInkWell label="添加图片" callBack={() => draft.addPicture()}>
            <img src="images/icon_suggestReply_addPic.svg" alt="" width="100%" />
          </ZVInkWell>
        </div>
      )}
    </PictureGrid>
  )
})
