/*
 * Draws the teacher's part of a correction from one `CorrectionDraft`, which holds the data and
 * takes the changes. `isCorrecting` picks between the saved view and the editor: levels, text
 * field, delete buttons and tools appear only in the latter. Taps and typing call methods of the
 * draft, and the observers redraw from it. Recording belongs to the page, so it is handed in as
 * `onRecord`.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { GrowingTextArea } from '../../common/input/growing_text_area'
import { useInputFormatters } from '../../common/input/use_input_formatters'
import { ZVTextFieldEmojiFormatter } from '../../common/input/zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from '../../common/input/zv_text_field_length_formatter'
import { dropFocus } from '../../common/input/drop_focus'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../kit/frame/own_picture'
import { HDEnumDefine } from '../../modules/homework/hd_enum_define'
import { previewPictures } from '../../modules/homework/media/hd_thumbnails'
import { needsCorrection } from '../correction_record'
import { AHAudioCells, AHAudioPlayCell } from '../views/ah_audio_play_cell'
import { AHPicture, AHPictures } from '../views/ah_picture'
import { AHWorkCard } from '../views/ah_work_card'
import { AHEasyCommentView } from './ah_easy_comment_view'
import { type CorrectionDraft, maxCommentLength } from './correction_draft'
import './ah_correct_tool.css'

/**
 * The buttons stand in this order. Their labels come from `HDEnumDefine.levelStrMap`, so a level
 * added here needs an entry there, or its button has no text.
 */
const levels = [1, 2, 3, 4, needsCorrection]
/**
 * Made once for the module, so that each render hands the hook the same array.
 */
const formatters = [
  new ZVTextFieldEmojiFormatter(),
  new ZVTextFieldLengthFormatter(maxCommentLength),
]

/**
 * The parts below take the draft itself, not its values: each observer then reads what it shows,
 * and typing need not redraw the whole card.
 */
interface DraftProps {
  draft: CorrectionDraft
}

/** The teacher's level, comments and pictures: as they are saved, or to be edited. */
export const AHCorrectTool = observer(function AHCorrectTool({
  draft,
  onRecord,
}: DraftProps & { onRecord: () => void }) {
  const { isCorrecting } = draft
  // While correcting this is `false`, which leaves the card without an action.
  const pen = !isCorrecting && (
    <ZVInkWell callBack={() => draft.reCorrect()} label="重新批改" className="ah-correct-tool__pen">
      <OwnPicture src="images/correct_pen.svg" alt="" width={18} height={18} />
    </ZVInkWell>
  )
  // The sheet only hands over a text. Whether it still fits is decided by `append`, so the sheet
  // needs no knowledge of the limit.
  const chooseComment = () =>
    ZVSheet.sheet(() => <AHEasyCommentView commentCallback={(text) => draft.append(text)} />)
  // The saved view reads `record.tchComment`, the editor `commentText`. `||` rather than `??` is
  // needed for the placeholder, because a missing comment may be an empty string.
  return (
    <AHWorkCard title="教师评语" action={pen}>
      {isCorrecting && <Levels draft={draft} />}
      {isCorrecting ? <Comment draft={draft} /> : <p>{draft.record.tchComment || '暂无评语'}</p>}
      {draft.voices.length > 0 && <Voices draft={draft} />}
      {draft.images.length > 0 && <Images draft={draft} />}
      {isCorrecting && (
        <div className="ah-correct-tool__buttons">
          <ToolBtn icon="correct_mic" title="录制语音" callBack={onRecord} />
          <ToolBtn icon="correct_text" title="快捷评语" callBack={chooseComment} />
        </div>
      )}
    </AHWorkCard>
  )
})

/**
 * With no level chosen, `draft.level` is undefined and equals none of the five, so no button is
 * pressed. The gap of 0 lets the teacher change the choice at once.
 */
const Levels = observer(function Levels({ draft }: DraftProps) {
  return (
    <div className="ah-correct-tool__levels">
      {levels.map((level) => (
        <ZVInkWell
          key={level}
          callBack={() => draft.chooseLevel(level)}
          clickGap={0}
          pressed={draft.level === level}
        >
          {HDEnumDefine.levelStrMap.get(level)}
        </ZVInkWell>
      ))}
    </div>
  )
})

/**
 * The counter and the length formatter share `maxCommentLength`, so they can't disagree. What is
 * counted is the field's own value, in UTF-16 units: "好一二" counts as 3.
 */
const Comment = observer(function Comment({ draft }: DraftProps) {
  const field = useInputFormatters(draft.commentText, (text) => draft.write(text), formatters)
  return (
    <div className="ah-correct-tool__comment">
      <GrowingTextArea placeholder="点击填写评语" className="ah-correct-tool__text" {...field} />
      <span>
        {field.value.length}/{maxCommentLength}
      </span>
    </div>
  )
})

/**
 * A voice with a file on the device plays from there; otherwise its server address is used.
 * Outside correcting `onDelete` is undefined, which removes the delete button but leaves the voice
 * playable.
 */
const Voices = observer(function Voices({ draft }: DraftProps) {
  return (
    <AHAudioCells>
      {draft.voices.map((voice, at) => (
        <Deletable
          key={at}
          label="删除语音"
          onDelete={draft.isCorrecting ? () => draft.deleteVoice(voice) : undefined}
        >
          <AHAudioPlayCell audioPath={voice.localExist ? voice.localPath : voice.tchVoiceUrl} />
        </Deletable>
      ))}
    </AHAudioCells>
  )
})

const Images = observer(function Images({ draft }: DraftProps) {
  return (
    <AHPictures>
      {draft.images.map((image, at) => {
        // A picture just drawn has its data here and is shown from it; one that came with the
        // record has only its address. The preview gets this same photo.
        const photo = image.imageData ?? image.url
        return (
          <Deletable
            key={at}
            label="删除图片"
            onDelete={draft.isCorrecting ? () => draft.deleteImage(image) : undefined}
          >
            <AHPicture photo={photo} label="批改图片" onTap={() => previewPictures([photo], 0)} />
          </Deletable>
        )
      })}
    </AHPictures>
  )
})

/**
 * The children are drawn either way; only the button depends on `onDelete`. That way one list
 * serves both the saved view and the editor.
 */
function Deletable(props: {
  label: string
  onDelete: (() => void) | undefined
  children: ReactNode
}) {
  return (
    <div className="ah-correct-tool__deletable">
      {props.children}
      {props.onDelete && (
        <ZVInkWell
          callBack={props.onDelete}
          label={props.label}
          className="ah-correct-tool__delete"
        >
          <OwnPicture src="images/correct_delete.svg" alt="" width={20} height={20} />
        </ZVInkWell>
      )}
    </div>
  )
}

function ToolBtn({ icon, title, callBack }: { icon: string; title: string; callBack: () => void }) {
  // Focus is dropped before the callback opens a sheet, so the comment field isn't left in use
  // beneath it.
  const tap = () => {
    dropFocus()
    callBack()
  }
  return (
    <ZVInkWell callBack={tap} clickGap={300}>
      <OwnPicture src={`images/${icon}.svg`} alt="" width={16} height={16} />
      {title}
    </ZVInkWell>
  )
}
