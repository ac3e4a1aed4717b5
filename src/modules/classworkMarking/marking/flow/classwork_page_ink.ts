import { reaction } from 'mobx'
import { followLifecycle } from '../../../../common/device/app_lifecycle'
import type { QorId } from '../../../../json/qor_json'
import { Newest } from '../../../../kit/life/newest'
import { isGone } from '../../../../marking/flow/marking_outcome'
import { type QorFailure, valueOf } from '../../../../net/ask'
import type { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import type { ClassworkInkGroup } from '../../ink/classwork_ink_group'
import {
  type ClassworkBoardContent,
  ClassworkNoteBoardController,
} from '../../ink/classwork_note_board_controller'
import type { ClassworkMarkingAnswer } from '../../models/classwork_marking_answer'
import type { ClassworkLocalState } from './classwork_local_state'
import { imagesOf } from './classwork_marking_item'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  repository: ClassworkMarkingDetailRepository
  place: ClassworkPlace
  local: ClassworkLocalState
  /** Whether the board has its place on the screen. It reads observable values. */
  isWanted: () => boolean
}

/** Which pictures lie on the board, and whose ink is written on them. */
export class ClassworkPageInk {
  readonly boardController = new ClassworkNoteBoardController(() => this.content)
  private readonly aheads = new Newest()
  private readsAhead = true
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    const { boardController } = this
    boardController.open(signal)
    this.aheads.endWith(signal)
    // a reload is heard of here too
    followLifecycle((state) => state === 'paused' && boardController.keepInk(), signal)
    reaction(
      () => boardController.isReady && boardController.board,
      (shown) => (shown ? void this.fetchAhead(this.aheads.begin()) : this.aheads.cancel()),
      { signal },
    )
  }

  /** Of the current group. */
  get hasNewInk(): boolean {
    return this.boardController.hasNewInk(this.group)
  }

  uploadCurrentTraces(signal: AbortSignal): Promise<Map<QorId, string> | undefined> {
    return this.boardController.uploadCurrentTraces(this.group, signal)
  }

  /** The drafts go in the background: the next student does not wait for the device. */
  submitted(): void {
    void this.boardController.submitted(this.group)
  }

  /**
   * Some schools lend a teacher one answer at a time, and the next one, read ahead, has taken this one's
   * place. So this one is read again for another try, and from now on none before its turn.
   */
  refused(failure: QorFailure): void {
    const { repository, place } = this.needs
    // another try must not replace what a colleague has given
    if (this.readsAhead && place.task && !isGone(failure))
      void repository.loadAnswers(place.task, this.aheads.begin(), { showToast: false })
    this.readsAhead = false
  }

  /** The teacher does not submit what was drawn on a marked answer. */
  discard(): void {
    void this.boardController.discard(this.group)
  }

  /** The answer that comes next lies there at once when its place is taken. */
  async prepare(coming: ClassworkPlace): Promise<void> {
    const content = this.contentOf(coming)
    if (content.imageUrls.length > 0) await this.boardController.prepare(content)
  }

  private get content(): ClassworkBoardContent | undefined {
    const { place, isWanted } = this.needs
    return isWanted() ? this.contentOf(place) : undefined
  }

  private contentOf(place: ClassworkPlace): ClassworkBoardContent {
    return {
      group: groupOf(place),
      imageUrls: place.currentAnswerImages,
      teacherInkUrl: place.currentMarkingItem?.answer?.tchMarkingDataUrl ?? '',
      isHorizontal: this.needs.local.setting.picDirection === 'horizontal',
    }
  }

  private get group(): ClassworkInkGroup {
    return groupOf(this.needs.place)
  }

  /** The pictures of the later items, and the first ones of what follows the submit. */
  private async fetchAhead(signal: AbortSignal): Promise<void> {
    const { currentMarkingItems, itemIndex, currentAnswerImages } = this.needs.place
    const later = currentMarkingItems
      .slice(itemIndex + 1)
      .flatMap(imagesOf)
      .filter((url) => !currentAnswerImages.includes(url))
    const next = (await this.nextAnswer(signal))?.answerImageUrls ?? []
    if (!signal.aborted) this.boardController.fetchAhead([...later, ...next])
  }

  /** Only its pictures are used: its scores are asked for again when its turn comes. */
  private async nextAnswer(signal: AbortSignal): Promise<ClassworkMarkingAnswer | undefined> {
    const { place, repository } = this.needs
    const position = place.positionAfterSubmit(place.isMarked)
    const task = place.tasks[position]
    if (task && !this.readsAhead) return undefined
    if (task) return valueOf(await repository.loadAnswers(task, signal, { showToast: false }))?.[0]
    const [question] = place.groups[position] ?? []
    return question && place.studentQuestion(question.totalSeq)?.answer
  }
}

function groupOf({ entry, student, currentMarkingItems }: ClassworkPlace): ClassworkInkGroup {
  return {
    classworkId: entry.classworkId,
    stuId: student.stuId,
    answers: currentMarkingItems.flatMap(({ answer }) => answer ?? []),
  }
}
