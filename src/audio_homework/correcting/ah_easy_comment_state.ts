/*
 * Keeps the teacher's own quick comments and the marks made while editing them. `open` loads the
 * list; `add` and `finishEditing` both build a complete new list and send it through
 * `saveComment`, which alone replaces the loaded one. Selections and deletions are kept as places
 * in that list, so they last only as long as it does.
 */
import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import { kind, qorModel } from '../../json/qor_model'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Once } from '../../kit/life/once'
import { AHNet } from '../../net/ah_net'
import { ask } from '../../net/ask'
import { write } from '../../net/write'
import { requiredText } from '../correction_record'

/**
 * The sheet uses these texts as row keys, so no two may be equal.
 */
export const builtInComments = [
  '完成得很棒，继续保持。',
  '有进步，老师看到了你的努力!',
  '再接再厉，还可做的更好。',
  '字迹美观，页面整洁，给你点个赞!',
  '提高对自己的要求，不要松懈。',
]

// read as empty, a reply without the list would let the next change erase it at the server
const Reply = qorModel({
  userComment: kind.required(kind.whole(qorModel({ content: requiredText }))),
})
/**
 * An absent reply counts as an empty list, while a reply that lacks `userComment` fails and leaves
 * nothing to change.
 */
const Comments = kind.into(kind.optional(Reply), (reply) =>
  (reply?.userComment ?? []).map(({ content }) => content),
)

/** The teacher's own quick comments. The server keeps them as a whole, so a change needs them all. */
export class AHEasyCommentState {
  readonly own = new QorLoad((_: void, signal) => {
    const sender = AHNet.get_teacher_holiday_marking_userComment_get()
    return ZVLoading.whileReading(ask(sender, Comments, signal), { signal })
  })
  isEditing = false
  /** Places in the own comments. */
  readonly selected = new Set<number>()
  /** Hidden, and gone once the editing is finished. */
  private readonly deleted = new Set<number>()
  /**
   * A save begun while another runs yields no answer, which `saveComment` reports as false.
   */
  private readonly saving = new Once()
  private signal: AbortSignal | undefined

  constructor() {
    makeAutoObservable(this, { own: false }, { autoBind: true })
  }

  /**
   * An empty list has been loaded too and may be changed; only undefined forbids it.
   */
  get canChange(): boolean {
    return this.own.value !== undefined
  }

  /**
   * Places are given before the filter, so they keep pointing into the whole list: with place 0 of
   * three deleted, the rows are 1 and 2.
   */
  get rows(): { place: number; text: string }[] {
    const all = (this.own.value ?? []).map((text, place) => ({ place, text }))
    return all.filter(({ place }) => !this.deleted.has(place))
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    void this.own.endWith(signal).start()
  }

  edit(): void {
    this.isEditing = this.canChange
  }

  /**
   * `delete` returns false if the place wasn't selected, and only then is it added.
   */
  toggle(place: number): void {
    if (!this.selected.delete(place)) this.selected.add(place)
  }

  /**
   * This only marks; the server hears of it in `finishEditing`.
   */
  deleteSelected(): void {
    for (const place of this.selected) this.deleted.add(place)
    this.selected.clear()
  }

  endEditing(): void {
    this.isEditing = false
    this.selected.clear()
    this.deleted.clear()
  }

  /**
   * Without deletions no request is sent. If the save fails, editing goes on with the marks
   * intact.
   */
  async finishEditing(): Promise<void> {
    if (this.deleted.size === 0) this.endEditing()
    else await this.saveComment(this.rows.map(({ text }) => text))
  }

  /** Whether it is saved. */
  async add(text: string): Promise<boolean> {
    const own = this.own.value
    if (text.replaceAll(' ', '') !== '')
      return own !== undefined && this.saveComment([...own, text])
    ZVToast.show('请输入评语')
    return false
  }

  private async saveComment(comments: string[]): Promise<boolean> {
    const { signal } = this
    const sender = AHNet.post_teacher_holiday_marking_userComment_save(comments)
    const answer = await this.saving.run(() =>
      ZVLoading.during(write(sender, kind.nothing, { signal, isRepeatable: true }), { signal }),
    )
    // The old places mean nothing in the new list, so a success must also clear the marks.
    if (answer?.status !== 'done') return false
    this.own.set(comments)
    this.endEditing()
    return true
  }
}
