/*
 * Puts one student's answer into the correcting frame, with a chip and a fold-out panel for the
 * personal questions. `CorrectingState` holds the current draft, and the frame passes it to
 * `Answer`, which shows the text, photos and recordings. A photo opened for drawing comes back as
 * a PNG and is added to that same draft. Whether the panel is open is kept by the page itself,
 * apart from the draft.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CorrectingFrame } from '../audio_homework/correcting/correcting_frame'
import { punchIn } from '../audio_homework/correcting/correcting_kinds'
import { CorrectingState } from '../audio_homework/correcting/correcting_state'
import type { CorrectionDraft } from '../audio_homework/correcting/correction_draft'
import type { PIHModel } from '../audio_homework/correcting/pih_model'
import { AHAudioGrid } from '../audio_homework/views/ah_audio_play_cell'
import { AHPicture, AHPictures } from '../audio_homework/views/ah_picture'
import { FoldArrow } from '../common/icons/arrows'
import { QorJson } from '../json/qor_json'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { useScreenState } from '../kit/life/use_screen_state'
import { QorRouter } from '../kit/navigation/qor_router'
import type { PageProps } from '../kit/navigation/qor_routes'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../kit/frame/own_picture'
import { previewPictures } from '../modules/homework/media/hd_thumbnails'
import { PIImageDrawPage } from './pi_image_draw_page'
import { PIHWebview } from './pih_webview'
import './pih_correct_page.css'

/** The teacher looks at each student's punch-in, draws on its photos, and answers. */
export const PIHCorrectPage = observer(function PIHCorrectPage({
  args,
}: PageProps<'/PIHCorrectPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new CorrectingState(punchIn, args, () => layer.close()))
  // Kept here and not in the chip, which is gone while there is no record. Nothing resets it with
  // a new record, so an opened panel stays open from one student to the next.
  const [expand, setExpand] = useState(false)
  const record = state.draft.value?.record
  // A record's own flag decides if there is one. Without a record the answer is yes only during
  // loading, so an open panel does not fold up between two students; if loading ends without a
  // record, it goes.
  const hasQuestions = record?.personalGenerated ?? state.draft.status === 'loading'
  const chip = record?.personalTask && (
    <PaperChip record={record} expand={expand} onTap={() => setExpand(!expand)} />
  )
  const panel = expand && hasQuestions && (
    <PIHWebview homeworkId={QorJson.id(args.homeworkId)} stuId={record?.stuId} />
  )
  return (
    <CorrectingFrame state={state} chip={chip} panel={panel} waitsForLevel>
      {(draft) => <Answer draft={draft} />}
    </CorrectingFrame>
  )
})

function PaperChip(props: { record: PIHModel; expand: boolean; onTap: () => void }) {
  const { personalGenerated, personalQuestionIds } = props.record
  // The number shown and the tap depend on different things. With three ids and
  // `personalGenerated` set, the chip shows 3 and unfolds; with no ids it has no arrow and no tap,
  // whatever the flag says.
  const paperNum = personalQuestionIds.length
  return (
    <ZVInkWell callBack={paperNum > 0 ? props.onTap : undefined} clickGap={0} className="pih-chip">
      原题:
      <em>{personalGenerated ? paperNum : '未生成'}</em>
      {paperNum > 0 && <FoldArrow isOpen={props.expand} />}
    </ZVInkWell>
  )
}

const Answer = observer(function Answer({ draft }: { draft: CorrectionDraft<PIHModel> }) {
  const { stuAnswer, stuAnswerImgUrl: photos, stuAnswerVoiceUrl } = draft.record
  // Takes the position in `photos`, the same one that the preview starts from. The callback holds
  // on to this draft, so the drawing lands with the student whose photo was opened.
  const drawOn = (index: number) =>
    void QorRouter.fadeJump(() => (
      <PIImageDrawPage url={photos[index] ?? ''} onDrawn={(png) => draft.addImage(png)} />
    ))
  // Undefined unless the draft is being corrected. That one value removes the pen buttons and also
  // leaves the preview without a drawing function.
  const drawFunc = draft.isCorrecting ? drawOn : undefined
  return (
    <>
      {stuAnswer && <p>{stuAnswer}</p>}
      {photos.length > 0 && (
        <AHPictures>
          {photos.map((url, at) => (
            <div key={at} className="pih-photo">
              <AHPicture
                photo={url}
                label="作业图片"
                onTap={() => previewPictures(photos, at, drawFunc)}
              />
              {drawFunc && (
                <ZVInkWell callBack={() => drawFunc(at)} className="pih-photo__pen">
                  <OwnPicture src="images/icon_board_redPen.svg" alt="" width={14} height={14} />
                  红笔点评
                </ZVInkWell>
              )}
            </div>
          ))}
        </AHPictures>
      )}
      <AHAudioGrid audioPaths={stuAnswerVoiceUrl} />
    </>
  )
})
