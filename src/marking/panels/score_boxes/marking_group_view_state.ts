import { compareStructural, makeAutoObservable, observableRef, reaction } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import type { MissionManager } from '../../manager/mission_manager'
import type { QuestionManager } from '../../manager/question_manager'
import { type MarkingGroupItemModel, resolveMarkingItemShowName } from './marking_group_item_model'
import type { ViewSize } from '../use_view_size'

export const boxWidth = 90
export const boxHeight = 30
const margin = 12
/** The board has a button in its right corner. */
const boardTools = 46

/** The bars of the system come and go at the side of a phone. That is no other width. */
const sameWidth = 60

/** How the boxes of a question group are laid out. */
interface Layout {
  readonly questionIds: readonly QorId[]
  readonly direction: string
  readonly width: number
}

type Missions = Pick<MissionManager, 'currentStuQuestionInfos'>

/** The score boxes on the answer board: where the teacher has put them, and what a tap scores. */
export class MarkingGroupViewState {
  private readonly questionManager: QuestionManager
  private readonly missionManager: Missions
  private size: ViewSize = { width: 0, height: 0, isLandscape: false }
  /** The box under the finger. */
  private dragged: MarkingGroupItemModel | undefined = undefined
  private lastLayout: Layout | undefined = undefined
  private stopWatching = () => {}

  constructor(questionManager: QuestionManager, missionManager: Missions) {
    this.questionManager = questionManager
    this.missionManager = missionManager
    makeAutoObservable<
      MarkingGroupViewState,
      'questionManager' | 'missionManager' | 'size' | 'dragged' | 'lastLayout' | 'stopWatching'
    >(
      this,
      {
        questionManager: false,
        missionManager: false,
        size: observableRef,
        dragged: observableRef,
        lastLayout: false,
        stopWatching: false,
      },
      { autoBind: true },
    )
  }

  open(): void {
    this.stopWatching = reaction(
      () => this.layout,
      (layout) => this.follow(layout),
      {
        equals: compareStructural,
        fireImmediately: true,
      },
    )
  }

  close(): void {
    this.stopWatching()
  }

  setSize(size: ViewSize): void {
    this.size = size
  }

  /** None while several students are marked at once, and until the answers have come. */
  get boxes(): MarkingGroupItemModel[] {
    const { currentStuQuestionInfos: answers } = this.missionManager
    const { questionManager } = this
    const questions = questionManager.getCurrentQuestions()
    const isSingle = questionManager.getCurrentSetting()?.batchMode === '0'
    if (!isSingle || answers.length !== questions.length) return []
    const items = answers.flatMap((answer) =>
      answer.itemInfoList.map(({ indexRow, questionScore }) => ({
        path: { section: answer.indexSection, row: indexRow },
        showName: resolveMarkingItemShowName(answer, indexRow),
        questionScore,
      })),
    )
    return items.map((item, index) => ({ ...item, ...this.placeOf(item.path, index) }))
  }

  /** Empty: not scored yet. */
  scoreOf({ path }: MarkingGroupItemModel): string {
    const answer = this.missionManager.currentStuQuestionInfos[path.section]
    return answer?.itemInfoList[path.row]?.score ?? ''
  }

  /** Full marks, or none for an item that has some. */
  toggleScore(box: MarkingGroupItemModel): void {
    const { section, row } = box.path
    const hasMarks = Number(this.scoreOf(box)) !== 0
    const answer = this.missionManager.currentStuQuestionInfos[section]
    answer?.setItemScore(row, hasMarks ? '0' : box.questionScore)
  }

  drag(box: MarkingGroupItemModel, x: number, y: number): void {
    this.dragged = { ...box, ...this.within(x, y) }
  }

  /** The box stays there, for the next students too. */
  drop(): void {
    if (!this.dragged) return
    const { path, x, y } = this.dragged
    this.dragged = undefined
    this.questionManager.updateSettingLocation(path, x, y)
  }

  private placeOf(path: MarkingGroupItemModel['path'], index: number): { x: number; y: number } {
    const { dragged } = this
    if (dragged?.path.section === path.section && dragged.path.row === path.row) return dragged
    const setting = this.questionManager.getItemSettingWith(path)
    const [x, y] = [Number(setting?.locationX), Number(setting?.locationY)]
    return x || y ? this.within(x || 0, y || 0) : this.gridPlace(index)
  }

  /** In rows, for the boxes that were never placed. */
  private gridPlace(index: number): { x: number; y: number } {
    const [stepX, stepY] = [boxWidth + margin, boxHeight + margin]
    const columns = Math.max(1, Math.floor((this.size.width - boardTools) / stepX))
    return {
      x: margin + (index % columns) * stepX,
      y: margin + Math.floor(index / columns) * stepY,
    }
  }

  private within(x: number, y: number): { x: number; y: number } {
    const { width, height } = this.size
    return {
      x: Math.max(0, Math.min(x, width - boxWidth)),
      y: Math.max(0, Math.min(y, height - boxHeight)),
    }
  }

  /** Undefined without boxes, and until the screen has turned the way the setting wants it. */
  private get layout(): Layout | undefined {
    const { width, isLandscape } = this.size
    const direction = this.questionManager.getCurrentSetting()?.appealDirection
    const wanted = isLandscape ? 'horizontal' : 'vertical'
    if (width === 0 || direction !== wanted || this.boxes.length === 0) return undefined
    return { questionIds: this.questionManager.getCurrentQuestionids(), direction, width }
  }

  /** The places were chosen for one shape of the screen. Another one begins with the grid. */
  private follow(layout: Layout | undefined): void {
    if (!layout) return
    const before = this.lastLayout
    this.lastLayout = layout
    if (!before || !compareStructural(before.questionIds, layout.questionIds)) return
    const isWider = Math.abs(layout.width - before.width) > sameWidth
    if (isWider || layout.direction !== before.direction) this.resetPlaces()
  }

  private resetPlaces(): void {
    for (const [index, { path }] of this.boxes.entries()) {
      const { x, y } = this.gridPlace(index)
      this.questionManager.updateSettingLocation(path, x, y)
    }
  }
}
