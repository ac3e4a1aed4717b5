import { reaction } from 'mobx'
import type { QorId } from '../../../../json/qor_json'
import type { ClassworkInkGroup } from '../../ink/classwork_ink_group'
import {
  type ClassworkBoardContent,
  ClassworkNoteBoardController,
} from '../../ink/classwork_note_board_controller'
import type { ClassworkLocalState } from './classwork_local_state'
import { imagesOf } from './classwork_marking_item'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  place: ClassworkPlace
  local: ClassworkLocalState
  /** Whether the board has its place on the screen. It reads observable values. */
  isWanted: () => boolean
}

/** Which pictures lie on the board, and whose ink is written on them. */
export class ClassworkPageInk {
  readonly boardController = new ClassworkNoteBoardController(() => this.content)
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  open(signal: AbortSignal): void {
    const { boardController } = this
    boardController.open(signal)
    reaction(
      () => boardController.isReady && boardController.board,
      (shown) => shown && boardController.fetchAhead(this.nextImages),
      { signal },
    )
  }

  uploadCurrentTraces(signal: AbortSignal): Promise<Map<QorId, string> | undefined> {
    return this.boardController.uploadCurrentTraces(this.group, signal)
  }

  /** The drafts go in the background: the next student does not wait for the device. */
  submitted(): void {
    void this.boardController.submitted(this.group)
  }

  private get content(): ClassworkBoardContent | undefined {
    const { place, local, isWanted } = this.needs
    if (!isWanted()) return undefined
    return {
      group: this.group,
      imageUrls: place.currentAnswerImages,
      teacherInkUrl: place.currentMarkingItem?.answer?.tchMarkingDataUrl ?? '',
      isHorizontal: local.setting.picDirection === 'horizontal',
    }
  }

  private get group(): ClassworkInkGroup {
    const { entry, student, currentMarkingItems } = this.needs.place
    return {
      classworkId: entry.classworkId,
      stuId: student.stuId,
      answers: currentMarkingItems.flatMap(({ answer }) => answer ?? []),
    }
  }

  /** Of the later items, and by student of the next group's first. */
  private get nextImages(): string[] {
    const { place } = this.needs
    const nextSeq = place.groups[place.groupPosition + 1]?.[0]?.totalSeq
    const nextAnswer = nextSeq === undefined ? undefined : place.studentQuestion(nextSeq)?.answer
    const later = place.currentMarkingItems.slice(place.itemIndex + 1).flatMap(imagesOf)
    return [...later, ...(nextAnswer?.answerImageUrls ?? [])]
  }
}
