/*
 * Draws one submitted homework from the record passed in the navigation arguments. PreviewState
 * parses that record in its constructor, and the page shows Work for the result, or an empty view
 * when parsing failed. Work asks ownStanding which parts apply and lays out the student's answer
 * and the teacher's remarks, both with Pictures for their images. The instructions come from the
 * same state, by button or when it is opened.
 */
import { AHButtons } from '../audio_homework/ah_buttons'
import { showInstructions, showInstructionsOnce } from '../audio_homework/ah_instructions'
import { ScheduleHWInfoModel } from '../audio_homework/correcting/pih_model'
import { ownStanding } from '../audio_homework/own_standing'
import { AHAppBar, AHIconBtn } from '../audio_homework/views/ah_app_bar'
import { AHAudioGrid } from '../audio_homework/views/ah_audio_play_cell'
import { AHPicture, AHPictures } from '../audio_homework/views/ah_picture'
import { AHTipBar } from '../audio_homework/views/ah_tip_bar'
import { AHWorkCard, AHWorkCards } from '../audio_homework/views/ah_work_card'
import { QorEmptyView } from '../common/load/qor_empty_view'
import { QorSafeStack } from '../common/page/qor_safe_stack'
import { platformAddress } from '../common/web/platform_address'
import type { QorJsonMap } from '../json/qor_json'
import { ZVToast } from '../kit/feedback/zv_toast'
import { useScreenState } from '../kit/life/use_screen_state'
import { QorRouter } from '../kit/navigation/qor_router'
import type { PageProps } from '../kit/navigation/qor_routes'
import { HDThumbnails, previewPictures } from '../modules/homework/media/hd_thumbnails'
import './schedule_hw_preview_page.css'

/** A student's own punch-in, with what the teacher has said to it. */
export function ScheduleHWPreviewPage({ args }: PageProps<'/ScheduleHWPreviewPage'>) {
  const { homeworkId, navTitle } = args
  const state = useScreenState(() => new PreviewState(homeworkId, args.resultDic))
  const showQuestions = () => {
    const url = platformAddress('stu-view-question', { homeworkId })
    void QorRouter.jumpToPageWithNavigator('/CommonWebView', {
      arguments: { title: '作业原题', url },
    })
  }
  const topBar = (
    <AHAppBar title={navTitle}>
      {state.model?.personalTask && (
        <AHIconBtn icon="icon_original_question" title="原题" callBack={showQuestions} />
      )}
      <AHIconBtn icon="homeworkDetail_guide" title="说明" callBack={() => state.explain()} />
    </AHAppBar>
  )
  return (
    <QorSafeStack title={navTitle} topBar={topBar}>
      {state.model ? <Work model={state.model} /> : <QorEmptyView />}
    </QorSafeStack>
  )
}

class PreviewState {
  readonly model: ScheduleHWInfoModel | undefined
  private readonly homeworkId: string
  /**
   * Already aborted until open stores a live one, so instructions asked for before that carry an
   * ended signal.
   */
  private signal = AbortSignal.abort()

  constructor(homeworkId: string, resultDic: QorJsonMap) {
    this.homeworkId = homeworkId
    // A record that can't be parsed is reported and leaves model undefined, which the page turns
    // into the empty view.
    try {
      this.model = ScheduleHWInfoModel(resultDic)
    } catch (error) {
      globalThis.reportError?.(error)
    }
  }

  /**
   * Built anew on each access to pick up the signal that open has stored; a value made in the
   * constructor would keep the aborted one.
   */
  private get instructions() {
    return { title: '打卡说明', message: this.model?.comment ?? '', signal: this.signal }
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    // Without a model there is no comment to present unasked; explain still works then, with an
    // empty message.
    if (this.model) void showInstructionsOnce(this.homeworkId, this.instructions)
  }

  explain(): void {
    showInstructions(this.instructions)
  }
}

function Work({ model }: { model: ScheduleHWInfoModel }) {
  // While isToMarked holds, the teacher's card is left out altogether. The tip feeds the bar and
  // also decides whether the button at the bottom appears.
  const { isToMarked, tip, stamp } = ownStanding(model)
  return (
    <div className="schedule-hw-preview">
      <AHTipBar tip={tip} />
      <AHWorkCards>
        <AHWorkCard title="我完成的作业" stamp={stamp}>
          {model.stuAnswer && <p>{model.stuAnswer}</p>}
          <Pictures urls={model.stuAnswerImgUrl} />
          <AHAudioGrid audioPaths={model.stuAnswerVoiceUrl} />
        </AHWorkCard>
        {!isToMarked && (
          <AHWorkCard title="教师评语">
            <p>{model.tchComment || '暂无评语'}</p>
            <Pictures urls={model.markImgUrl} />
            <AHAudioGrid audioPaths={model.tchVoiceUrl} />
          </AHWorkCard>
        )}
      </AHWorkCards>
      {/* the screen on which a punch-in is answered belongs to the students' app */}
      {tip && <AHButtons title="修改作业" callBack={() => ZVToast.show('请在学生端修改作业')} />}
    </div>
  )
}

/** A single picture is large: a thumbnail would be blurred, and show only its middle. */
function Pictures({ urls }: { urls: readonly string[] }) {
  // One address gives the large picture; two leave one in others and so give thumbnails. An empty
  // list leaves url undefined and goes to HDThumbnails as well.
  const [url, ...others] = urls
  if (!url || others.length > 0) return <HDThumbnails urls={urls} />
  return (
    <AHPictures>
      <AHPicture photo={url} label="图片1" onTap={() => previewPictures(urls, 0)} />
    </AHPictures>
  )
}
