import { action, computed, makeObservable, observable, observableRef, reaction, when } from 'mobx'
import { dispensablePictures, ZVBoardPictures } from '../../../board/zv_board_pictures'
import type { QorId } from '../../../json/qor_json'
import { answerInTime } from '../../../kit/life/answer_in_time'
import { onEnd } from '../../../kit/life/lifetime'
import { Newest } from '../../../kit/life/newest'
import { ZVStrokeUpload } from '../../../whiteboard/zv_stroke_upload'
import type { ClassworkInkDocument } from './classwork_ink_document'
import {
  type ClassworkInkGroup,
  groupAnswers,
  loadTeacherInk,
  missionsOn,
} from './classwork_ink_group'
import { ClassworkInkStore } from './classwork_ink_store'
import { type ClassworkBoardInputs, ClassworkNoteBoardState } from './classwork_note_board_state'

/** What the marking screen wants on the board: the current item's part of a group. */
export interface ClassworkBoardContent extends Omit<ClassworkBoardInputs, 'inkKeys' | 'inkUrls'> {
  readonly group: ClassworkInkGroup
}

type Mission = ReturnType<typeof groupAnswers>[number]

const strokeUpload = new ZVStrokeUpload('HOMEWORK_CENTER')

/** In milliseconds: a slower picture shows that it loads. */
const longestPreparation = 1000

/** The ink of a marking screen, from the first stroke to the submit. It outlives its boards. */
export class ClassworkNoteBoardController {
  isDrawing = false
  /** Asked when a stroke begins. */
  takesTouch: () => boolean = () => true
  private attached: ClassworkNoteBoardState | undefined = undefined
  private readonly content: () => ClassworkBoardContent | undefined
  private readonly store = new ClassworkInkStore()
  private readonly pictures = new ZVBoardPictures()
  private boards = new Newest()
  /** Of the board that will be wanted next. */
  private nextBoards = new Newest()
  private prepared: ClassworkNoteBoardState | undefined = undefined
  /** The keys of ink that was not submitted. */
  private readonly waiting = new Set<string>()
  /** The keys of ink that can't be loaded. The user does without, and it stays as it is. */
  private readonly forgone = new Set<string>()

  /** The board follows `content`, which reads observable values and gives nothing during a load. */
  constructor(content: () => ClassworkBoardContent | undefined) {
    this.content = content
    makeObservable<this, 'attached' | 'inputs' | 'key' | 'attach'>(this, {
      isDrawing: observable,
      attached: observableRef,
      inputs: computed,
      key: computed,
      startDrawing: action,
      attach: action,
    })
  }

  open(signal: AbortSignal): void {
    for (const boards of [this.boards, this.nextBoards]) boards.endWith(signal)
    reaction(
      () => this.key,
      () => this.attach(),
      { signal, fireImmediately: true },
    )
    onEnd(signal, () => {
      this.pictures.fetchAhead([])
      this.keepInk()
      this.store.flush().catch(() => {})
    })
  }

  /** Never that of another answer than the wanted one. */
  get board(): ClassworkNoteBoardState | undefined {
    return this.attached?.key === this.key ? this.attached : undefined
  }

  /** For the `MarkingGate`: the wanted pictures are on the screen, with their ink. */
  get isReady(): boolean {
    return this.board?.status === 'ready'
  }

  /** Whether a finger draws, or moves the pictures. It holds for the next boards too. */
  startDrawing(isDrawing: boolean): void {
    this.isDrawing = isDrawing
  }

  undo(): void {
    this.board?.undo()
  }

  /** Asks again for what has failed. */
  retry(): void {
    this.pictures.tryAgain()
    for (const key of this.inputs?.inkKeys ?? []) this.forgone.delete(key)
    this.attach()
  }

  /** If the user agrees, blank sheets take the place of pictures that have failed, and none that of ink. */
  async goWithoutMissing(ask: () => Promise<boolean>): Promise<void> {
    const { board, inputs } = this
    if (!(await ask()) || board !== this.board) return
    for (const url of inputs?.imageUrls ?? []) dispensablePictures.add(url)
    if (board?.isInkMissing) for (const key of inputs?.inkKeys ?? []) this.forgone.add(key)
    this.attach()
  }

  /** Before the app may end: all that is drawn is safe when this returns, also what is under the pen. */
  keepInk(): void {
    this.board?.noteBoard.endStroke()
    this.store.keepUnsaved()
  }

  hasNewInk(group: ClassworkInkGroup): boolean {
    return groupAnswers(group).some(({ inkKey }) => this.waiting.has(inkKey))
  }

  /** Loads out of sight what will be wanted next, so that it then lies there at once. */
  async prepare(content: ClassworkBoardContent): Promise<void> {
    const inputs = inputsOf(content)
    if (ClassworkNoteBoardState.keyOf(inputs) === this.key) return
    const board = this.load(inputs, this.nextBoards.begin())
    this.prepared = board
    await answerInTime(
      when(() => board.status !== 'loading'),
      longestPreparation,
    )
  }

  /** The pictures that will be wanted next. */
  fetchAhead(imageUrls: readonly string[]): void {
    this.pictures.fetchAhead(imageUrls)
  }

  /**
   * The address of each mission's ink: a new file where there is a draft, else the earlier one, which
   * may be empty. Undefined: some ink could not be read, fetched or stored; the drafts stay.
   */
  async uploadCurrentTraces(
    group: ClassworkInkGroup,
    signal: AbortSignal,
  ): Promise<Map<QorId, string> | undefined> {
    // a stroke that ended during the save would be cleared with the drafts, and never sent
    this.board?.noteBoard.endStroke()
    try {
      // what a full device can't take is read from memory
      await this.store.flush().catch(() => {})
      const uploads = groupAnswers(group).map(
        async (mission) => [mission.answer.missionId, await this.upload(mission, signal)] as const,
      )
      return new Map(await Promise.all(uploads))
    } catch {
      return undefined
    }
  }

  /** The marks are saved, and the group's drafts go. One that stays holds what was submitted. */
  async submitted(group: ClassworkInkGroup): Promise<void> {
    const { board, inputs } = this
    if (inputs) board?.submitted(inputs.inkUrls)
    await this.clear(group)
  }

  /** What was not submitted goes for good, and the board shows what was. */
  async discard(group: ClassworkInkGroup): Promise<void> {
    this.board?.noteBoard.endStroke()
    const cleared = this.clear(group)
    this.attach()
    await cleared
  }

  private clear(group: ClassworkInkGroup): Promise<void> {
    return this.clearDrafts(groupAnswers(group).map(({ inkKey }) => inkKey))
  }

  private async clearDrafts(keys: readonly string[]): Promise<void> {
    for (const key of keys) this.waiting.delete(key)
    await this.store.clear(keys.filter((key) => !this.forgone.has(key))).catch(() => {})
  }

  private get inputs(): ClassworkBoardInputs | undefined {
    const content = this.content()
    return content && inputsOf(content)
  }

  private get key(): string | undefined {
    return this.inputs && ClassworkNoteBoardState.keyOf(this.inputs)
  }

  private attach(): void {
    const { inputs, key, prepared } = this
    this.prepared = undefined
    if (prepared && prepared.key === key) {
      this.attached = prepared
      // which keeps its signal, while the former board loses its own
      ;[this.boards, this.nextBoards] = [this.nextBoards, this.boards]
    } else {
      const signal = this.boards.begin()
      this.attached = inputs && this.load(inputs, signal)
    }
    this.nextBoards.cancel()
  }

  private load(inputs: ClassworkBoardInputs, signal: AbortSignal): ClassworkNoteBoardState {
    const { store, pictures } = this
    let isPrepared = false
    const onChange = () => {
      for (const key of inputs.inkKeys) this.waiting.add(key)
      if (!isPrepared) strokeUpload.prepare()
      isPrepared = true
    }
    const isWithoutInk = inputs.inkKeys.some((key) => this.forgone.has(key))
    const onRevert = () => void this.clearDrafts(inputs.inkKeys)
    const needs = { store, pictures, onChange, onRevert, isWithoutInk }
    const board = new ClassworkNoteBoardState(inputs, needs)
    board.noteBoard.takesTouch = () => this.takesTouch()
    board.open(signal)
    return board
  }

  private async upload(mission: Mission, signal: AbortSignal): Promise<string> {
    const { answer, inkKey } = mission
    if (this.forgone.has(inkKey)) return answer.tchMarkingDataUrl
    const draft = await this.store.read(inkKey)
    if (!draft) return answer.tchMarkingDataUrl
    const url = await strokeUpload.store((await this.complete(draft, mission, signal)).toUpload())
    if (!url) throw new Error('TRACE_UPLOAD_FAILED')
    return url
  }

  /** With the ink that was submitted for the mission. */
  private async complete(
    draft: ClassworkInkDocument,
    { answer, imageUrls }: Mission,
    signal: AbortSignal,
  ): Promise<ClassworkInkDocument> {
    const { tchMarkingDataUrl: url, answerImageUrls } = answer
    // a mission is saved as a whole, so these are all of its pictures
    if (url === '' || draft.isOver(url, imageUrls)) return draft
    try {
      return draft.over(await loadTeacherInk(url, answerImageUrls, signal), url)
    } catch (error) {
      if (!signal.aborted) this.board?.failInk()
      throw error
    }
  }
}

function inputsOf(content: ClassworkBoardContent): ClassworkBoardInputs {
  const missions = missionsOn(content.group, content.imageUrls)
  return {
    ...content,
    inkKeys: missions.map(({ inkKey }) => inkKey).toSorted(),
    inkUrls: missions.map(({ answer }) => answer.tchMarkingDataUrl),
  }
}
