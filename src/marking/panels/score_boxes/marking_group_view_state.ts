import { compareStructural, reaction } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import type { QuestionManager } from '../../manager/question_manager'
import { type MarkingGroupItemModel, resolveMarkingItemShowName } from './marking_group_item_model'
import { type BoxPlace, MarkingBoxPlaces } from '../../controls/boxes/marking_box_places'
import { isSameScore } from '../../controls/scores/score_text'
import type { MissionAnswers } from '../../manager/mission_answers'

/** The bars of the system come and go at the side of a phone. That is no other width. */
const sameWidth = 60

/** How the boxes of a question group are laid out. */
interface Layout {
  readonly questionIds: readonly QorId[]
  readonly direction: string
  readonly width: number
}

type Shown = Pick<MissionAnswers, 'currentStuQuestionInfos' | 'setItemScore'>

/** The score boxes on the answer board. Their places are kept with the settings of their items. */
export class MarkingGroupViewState {
  readonly places = new MarkingBoxPlaces({
    get: (index) => this.keptPlace(index),
    set: (index, place) => this.keepPlace(index, place),
  })
  private readonly questions: QuestionManager
  private readonly shown: Shown
  private lastLayout: Layout | undefined = undefined

  constructor(questions: QuestionManager, shown: Shown) {
    this.questions = questions
    this.shown = shown
  }

  open(signal: AbortSignal): void {
    reaction(
      () => this.layout,
      (layout) => this.follow(layout),
      { equals: compareStructural, fireImmediately: true, signal },
    )
  }

  get boxes(): MarkingGroupItemModel[] {
    const { currentIndexPath: current } = this.questions
    const isRightOrWrong = this.questions.getCurrentSetting()?.appealType === 'right'
    return this.items.map(({ answer, item: { indexRow, score, questionScore }, path }) => ({
      path,
      showName: resolveMarkingItemShowName(answer.questionTypeCode, answer.record, indexRow),
      score,
      questionScore,
      isCurrent: compareStructural(path, current),
      mark: isRightOrWrong ? markOf(score, questionScore) : undefined,
    }))
  }

  /** Full marks, or none for an item that has some. */
  toggleScore({ path, score, questionScore }: MarkingGroupItemModel): void {
    const answer = this.shown.currentStuQuestionInfos[path.section]
    if (answer) this.shown.setItemScore(answer, path.row, Number(score) === 0 ? questionScore : '0')
  }

  /** None while several students are marked at once, and until the answers have come. */
  private get items() {
    const { currentStuQuestionInfos: answers } = this.shown
    const isSingle = this.questions.getCurrentSetting()?.batchMode === '0'
    if (!isSingle || answers.length !== this.questions.getCurrentQuestions().length) return []
    return answers.flatMap((answer) =>
      answer.itemInfoList.map((item) => ({
        answer,
        item,
        path: { section: answer.indexSection, row: item.indexRow },
      })),
    )
  }

  private keptPlace(index: number): BoxPlace | undefined {
    const path = this.items[index]?.path
    const setting = path && this.questions.getItemSettingWith(path)
    const [x, y] = [Number(setting?.locationX) || 0, Number(setting?.locationY) || 0]
    return x || y ? { x, y } : undefined
  }

  private keepPlace(index: number, { x, y }: BoxPlace): void {
    const path = this.items[index]?.path
    if (path) this.questions.updateSettingLocation(path, x, y)
  }

  /** Undefined without boxes, and until the screen has turned the way the setting wants it. */
  private get layout(): Layout | undefined {
    const { width, isLandscape } = this.places.size
    const direction = this.questions.getCurrentSetting()?.appealDirection
    const wanted = isLandscape ? 'horizontal' : 'vertical'
    if (width === 0 || direction !== wanted || this.items.length === 0) return undefined
    return { questionIds: this.questions.getCurrentQuestionids(), direction, width }
  }

  /** The places were chosen for one shape of the screen. Another one begins with the grid. */
  private follow(layout: Layout | undefined): void {
    if (!layout) return
    const before = this.lastLayout
    this.lastLayout = layout
    if (!before || !compareStructural(before.questionIds, layout.questionIds)) return
    const isWider = Math.abs(layout.width - before.width) > sameWidth
    if (isWider || layout.direction !== before.direction) this.places.reset(this.items.length)
  }
}

function markOf(score: string, questionScore: string): string {
  if (score === '') return 'score_right'
  return isSameScore(score, questionScore) ? 'score_right_red' : 'score_wrong'
}
