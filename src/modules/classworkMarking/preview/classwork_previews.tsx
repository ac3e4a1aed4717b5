/*
 * Opens three views of what lies behind the answer being marked: its own pictures, the paper or
 * photos fetched from the server, and the original questions in a side panel. Every action reads
 * the current item afresh through the getter. The paper has to be waited for, so its request runs
 * under a signal that a change of student or question, or the opening of another view, cancels.
 * The open method ties both signals to the screen's life and starts that watch.
 */
import { reaction } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Newest } from '../../../kit/life/newest'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'
import { HDPhotoPreviewPage } from '../../homework/hd_photo_preview_page'
import {
  type ClassworkOriginalPaperResult,
  originalPaperOf,
} from './classwork_original_paper_result'
import { showPreviewQuestionPanel } from './preview_question_panel'
import type { PreviewQuestionItem } from './preview_question_panel_state'
import './classwork_previews.css'

/** What is being marked. */
export interface ClassworkPreviewed {
  classworkId: QorId
  stuId: QorId
  /** The questions of the group. */
  questions: readonly PreviewQuestionItem[]
  /** These three are the current item's. */
  totalSeq: number
  questionType: string
  imageUrls: readonly string[]
}

/** Shows what lies behind the answer that is being marked. */
export class ClassworkPreviews {
  private readonly current: () => ClassworkPreviewed
  private readonly papers = new Newest()
  private readonly panels = new Newest()

  /** `current` reads observable values: a paper that comes when the teacher has gone on stays shut. */
  constructor(current: () => ClassworkPreviewed) {
    this.current = current
  }

  open(signal: AbortSignal): void {
    this.papers.endWith(signal)
    this.panels.endWith(signal)
    // The space keeps pairs apart: student 1 with question 12 gives "1 12" and student 11 with
    // question 2 gives "11 2", where joined digits would both be "112" and cancel nothing.
    reaction(
      () => `${this.current().stuId} ${this.current().totalSeq}`,
      () => this.papers.cancel(),
      { signal },
    )
  }

  /** The answer's pictures on the whole screen. */
  original(): void {
    const { imageUrls } = this.current()
    this.papers.cancel()
    if (imageUrls.length === 0) ZVToast.show('暂无作答图片')
    else
      void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={imageUrls} index={0} imageOnly />)
  }

  /** The paper that is being loaded stays shut. */
  giveUp(): void {
    this.papers.cancel()
  }

  async paper(): Promise<void> {
    // Read before the wait, so the request and the reading of its reply speak of the same
    // question.
    const { classworkId, stuId, totalSeq } = this.current()
    const sender = QorClassworkcenterNet.getClassworkStudentQuestions(classworkId, stuId)
    const signal = this.papers.begin()
    const asked = ask(sender, originalPaperOf(totalSeq), signal)
    const reply = await ZVLoading.whileReading(asked, { signal })
    // A reply that is neither done nor failed passes in silence, with no page and no toast.
    if (reply.status === 'done') previewOriginalPaper(reply.value)
    else if (reply.status === 'failed') ZVToast.show('加载失败，请稍后重试')
  }

  question(): void {
    const { classworkId, questions: items, questionType } = this.current()
    // Returns before the cancel, so without questions a paper that is loading carries on.
    if (items.length === 0) return
    const hideChips = questionType === 'TEXT_COMPLETION'
    this.papers.cancel()
    // The panel has a signal of its own, which cancelling a paper does not touch.
    showPreviewQuestionPanel({ classworkId, items, hideChips }, this.panels.begin())
  }
}

/**
 * Without pictures no page opens, and the toast names what is lacking: the student's photos or the
 * original paper.
 */
function previewOriginalPaper({ imageUrls, isPhotographed }: ClassworkOriginalPaperResult): void {
  if (imageUrls.length === 0) {
    ZVToast.show(isPhotographed ? '暂无作答图片' : '暂无原卷')
    return
  }
  void QorRouter.fadeJump(() => (
    <>
      <HDPhotoPreviewPage images={imageUrls} index={0} />
      {isPhotographed && <p className="classwork-photo-label">本题作答内容为拍照上传</p>}
    </>
  ))
}
