/*
 * Holds the answer videos of a task as a tree of sections and questions, and the state of the chip
 * bar above them. `open` hands the screen's signal to the editor and starts the load; the chips
 * and the player's list are then derived from the loaded sections. The editor changes the
 * questions' videos in place and calls back for a reload, so later reads see its changes even
 * before the server's answer arrives. Questions and videos are found by identity, which means
 * callers must pass objects taken from the current tree.
 */
import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../../common/load/qor_load'
import { platformAddress } from '../../../../common/web/platform_address'
import { kind } from '../../../../json/qor_model'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { ask, type QorAnswer } from '../../../../net/ask'
import type { VideoModel } from '../../../ask/model/video_model'
import { AnswerVideoEditor } from './answer_video_editor'
import { AnswerVideoDetail, type AnswerVideoTask } from './answer_video_task'
import {
  guideSection,
  isGuideSection,
  numberedVideos,
  type QuestionModel,
  type SectionModel,
} from './section_model'

interface VideoTree {
  playStartDt: number
  quote: boolean
  sections: readonly SectionModel[]
}

/** A chip, and the question that it leads to. */
export interface QuesNavItem {
  /**
   * What the chip shows. The two indexes below are places in the loaded tree, not the server's
   * `seq`.
   */
  label: string
  sectionIndex: number
  questionIndex: number
}

/** The answer videos of a task, by section and question. */
export class AnswerQuesVideoWithSectionPageState {
  selectedNavIndex = 0
  showPicker = false
  /**
   * The request reads `this.task`, which is set only in the constructor; that works because
   * nothing is asked before `open`.
   */
  readonly detail = new QorLoad((_: void, signal) => this.requestDataSource(signal))
  readonly task: AnswerVideoTask
  readonly editor: AnswerVideoEditor

  constructor(task: AnswerVideoTask) {
    this.task = task
    this.editor = new AnswerVideoEditor(task, () => this.detail.reload())
    // The three exceptions are never reassigned, and making them observable is not needed here.
    // `autoBind` lets methods be handed over as bare callbacks.
    makeAutoObservable(this, { detail: false, task: false, editor: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    // The editor starts with an aborted signal, so it needs this one before it can send anything.
    this.editor.open(signal)
    void this.detail.endWith(signal).start()
  }

  get sections(): readonly SectionModel[] {
    return this.detail.value?.sections ?? []
  }

  get navItems(): QuesNavItem[] {
    return this.sections.flatMap((section, sectionIndex) => {
      const names = section.questionModel.map(({ name }) => name)
      // The guide has one chip, which leads to its question 0. A guide followed by a section of
      // two questions gives the index pairs 0/0, 1/0 and 1/1.
      const labels = isGuideSection(section) ? ['导学'] : names
      return labels.map((label, questionIndex) => ({ label, sectionIndex, questionIndex }))
    })
  }

  select(navIndex: number): void {
    this.selectedNavIndex = navIndex
    this.showPicker = false
  }

  setShowPicker(showPicker: boolean): void {
    this.showPicker = showPicker
  }

  /** A homework's question that is taken from a plan has that plan's videos. */
  isBorrowed({ questionSource }: QuestionModel): boolean {
    return !this.task.isPlan && questionSource === 'HOLIDAY_COMMON'
  }

  /** By its place, since one video may explain two questions. */
  playVideo(question: QuestionModel, video: VideoModel): void {
    const questions = this.sections.flatMap(({ questionModel }) => questionModel)
    // Counts the videos of all questions before this one. If the first question has two videos,
    // the second video of the next question is played at 2 + 1 = 3. The sum fits only as long as
    // `numberedVideos` keeps the same order and leaves none out.
    const before = questions.slice(0, questions.indexOf(question)).flatMap(({ videos }) => videos)
    this.task.play(numberedVideos(this.sections), before.length + question.videos.indexOf(video))
  }

  showQuestion({ questionId, name }: QuestionModel): void {
    const resourceSource = this.task.isPlan ? 'HOLIDAY_COMMON' : 'HOLIDAY_HOMEWORK'
    void QorRouter.jumpToPageWithNavigator('/QuestionInfoPage', {
      arguments: { resourceSource, exampaperId: this.task.id, questionId, questionName: name },
    })
  }

  showTraining({ totalSeq, questionId }: QuestionModel): void {
    const url = platformAddress('tch-expansion-training', {
      [this.task.isPlan ? 'holidayVideoId' : 'topicId']: this.task.id,
      questionSeq: totalSeq,
      questionId,
      pageType: 'SINGLE',
    })
    void QorRouter.jumpToPageWithNavigator('/CommonWebView', {
      arguments: { url, orientation: 'portrait' },
    })
  }

  private requestDataSource(signal: AbortSignal): Promise<QorAnswer<VideoTree>> {
    const read = kind.into(AnswerVideoDetail, (detail) => this.treeOf(detail))
    return ZVLoading.whileReading(ask(this.task.detailSender(), read, signal), { signal })
  }

  private treeOf({ playStartDt, quote, exercisesContent }: AnswerVideoDetail): VideoTree {
    // An answer without content keeps the sections held so far; on a first load there are none.
    if (!exercisesContent) return { playStartDt, quote, sections: this.sections }
    const { videos, sections } = exercisesContent
    // An empty list of guide videos still gives a homework its guide section, but not a plan. If
    // the list is missing altogether, neither gets one.
    const hasGuide = videos !== undefined && (videos.length > 0 || !this.task.isPlan)
    return {
      playStartDt,
      quote,
      sections: hasGuide ? [guideSection(videos), ...sections] : sections,
    }
  }
}
