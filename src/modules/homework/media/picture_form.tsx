/*
 * Supplies the visible parts of a screen that edits a `PictureDraft`: a frame, a text field and a
 * grid of pictures. The field and the grid keep no copy of the draft; they read it as observers
 * and change it through `type`, `remove` and `addPicture`, which redraws them. Only the question
 * whether the field has focus is local state.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { dropFocus } from '../../../common/input/drop_focus'
import type { QorInputFormatter } from '../../../common/input/qor_input_formatter'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { QorPicture } from '../../../common/media/qor_picture'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { HDThumbnail, PictureGrid, previewPictures } from './hd_thumbnails'
import type { PictureDraft } from './picture_draft'
import './picture_form.css'

/** The frame of a screen with a draft: blocks that scroll above a bar. */
export function PictureForm(props: { title: string; bar: ReactNode; children: ReactNode }) {
  return (
    <QorSafeStack title={props.title}>
      <div className="picture-form">
        <div className="picture-form__blocks">{props.children}</div>
        {props.bar}
      </div>
    </QorSafeStack>
  )
}

export interface DraftTextProps {
  draft: PictureDraft
  hint: string
  height: number
  maxLength?: number
  formatters?: readonly QorInputFormatter[]
}

/** While the user types, a tap elsewhere only ends that. */
export const DraftText = observer(function DraftText(props: DraftTextProps) {
  const { draft, hint, height, maxLength, formatters = [] } = props
  const [isTyping, setIsTyping] = useState(false)
  // Typed text reaches the draft through the formatters' hook, and the spread `field` feeds the
  // draft's text back into the textarea.
  const field = useInputFormatters(draft.text, (text) => draft.type(text), formatters)
  // The cover exists only while the field has focus. Its mousedown is prevented because the
  // default would blur the field at once and remove the cover before the click, which could then
  // hit what lies beneath. The click itself drops the focus.
  return (
    <>
      {isTyping && (
        <div
          className="picture-form__cover"
          onMouseDown={(event) => event.preventDefault()}
          onClick={dropFocus}
        />
      )}
      <textarea
        {...field}
        className="picture-form__text"
        style={{ height }}
        aria-label={hint}
        placeholder={hint}
        maxLength={maxLength}
        onFocus={() => setIsTyping(true)}
        onBlur={() => setIsTyping(false)}
      />
    </>
  )
})

/**
 * Cells are keyed by `address`, which stays the same when an upload replaces a Blob by its stored
 * address, so the cell is not mounted anew. The add cell vanishes as soon as the draft is full:
 * with a limit of 3, it shows after 2 pictures and not after 3.
 */
export const DraftPictures = observer(function DraftPictures(props: {
  draft: PictureDraft
  columns?: number
  /** A last cell, which adds a picture while there is room. */
  hasAddCell?: boolean
}) {
  const { draft, columns, hasAddCell = false } = props
  // Built in the same order as the cells, so a cell's index also fits the viewer. It holds
  // contents rather than addresses, so the viewer gets Blobs for pictures that are not stored yet.
  const contents = draft.pictures.map(({ content }) => content)
  return (
    <PictureGrid gap={10} columns={columns}>
      {draft.pictures.map((picture, index) => (
        <div key={picture.address} className="picture-form__cell">
          <HDThumbnail label={`图片${index + 1}`} callBack={() => previewPictures(contents, index)}>
            <QorPicture source={picture.address} />
          </HDThumbnail>
          <ZVInkWell
            label={`删除图片${index + 1}`}
            className="picture-form__delete"
            callBack={() => draft.remove(picture)}
          >
            <OwnPicture src="images/video_image_delete.svg" alt="" width={18} height={18} />
          </ZVInkWell>
        </div>
      ))}
      {hasAddCell && !draft.isFull && (
        <div className="picture-form__cell">
          <ZVInkWell label="添加图片" callBack={() => draft.addPicture()}>
            <OwnPicture src="images/icon_suggestReply_addPic.svg" alt="" width="100%" />
          </ZVInkWell>
        </div>
      )}
    </PictureGrid>
  )
})
