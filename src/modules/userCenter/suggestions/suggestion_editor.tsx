/*
 * Text and pictures edit the same `draft.content`, so both are in one place when the draft is
 * checked and saved; the picture limit shown comes from the draft's own constant.
 */
import { DraftPictures, DraftText, type DraftTextProps } from '../../homework/media/picture_form'
import { maxPictures, type SuggestionDraft } from './suggestion_draft'
import './suggestion_texts.css'

/** A text and up to three pictures. */
export function SuggestionEditor({
  draft,
  ...field
}: Omit<DraftTextProps, 'draft'> & { draft: SuggestionDraft }) {
  return (
    <>
      <DraftText {...field} draft={draft.content} maxLength={200} />
      <DraftPictures draft={draft.content} hasAddCell />
      <p className="suggestion-note">最多可上传{maxPictures}张图片</p>
    </>
  )
}
