/*
 * Keeps the classes, the students of the class at the chosen index, and the writer that reopens
 * work. `open` comes first: it stores the signal, ties the loads and the writer to it, and starts
 * with class 0. Each start hands an index to `request`, which fetches the classes if there are
 * none yet and then that class's students. `reopen` gives the writer a question, a request and a
 * check that reloads the students.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../common/load/qor_load'
import { ScreenWriter } from '../../common/load/screen_writer'
import type { QorId } from '../../json/qor_json'
import { ZVConfirm, type ZVQuestion } from '../../kit/alerts/zv_confirm'
import { done, type QorAnswer } from '../../net/ask'
import { haveBecome, shows } from '../../net/write'
import type { ZVNetSender } from '../../net/zv_net_sender'

export interface ReopenClass {
  id: QorId
  name: string
}

interface ReopenSource<Row> {
  classes(signal: AbortSignal): Promise<QorAnswer<ReopenClass[]>>
  students(classId: QorId, signal: AbortSignal): Promise<QorAnswer<Row[]>>
  idOf(student: Row): QorId
  /**
   * Also decides whether a reopening has worked: it must turn false for a student whose work was
   * given back.
   */
  canReopen(student: Row): boolean
  /** How the row is afterwards, as far as the screen knows by itself. */
  reopened(student: Row): Row
}

/** The students of one class at a time, whose work can be given back to them. */
export class ReopenList<Row> {
  /** Its query is the place of the class. */
  readonly students = new QorLoad(this.request.bind(this))
  readonly head = new QorRefreshListHead(this.students)
  private classList: readonly ReopenClass[] = []
  private readonly writer = new ScreenWriter(
    () => [this.students],
    () => this.head.refresh(),
  )
  private readonly source: ReopenSource<Row>
  private signal: AbortSignal | undefined

  constructor(source: ReopenSource<Row>) {
    this.source = source
    // The class list is replaced as a whole, so only the reference is observed. The fields set to
    // false never change what is shown.
    makeAutoObservable<ReopenList<Row>, 'classList' | 'source' | 'signal' | 'writer'>(this, {
      classList: observableRef,
      source: false,
      signal: false,
      writer: false,
    })
  }

  get classNameList(): string[] {
    return this.classList.map(({ name }) => name)
  }

  get selectedClassIndex(): number {
    // Before the first start there is no query, and 0 is the class that `open` begins with.
    return this.students.query ?? 0
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.writer.endWith(signal)
    void this.head.show(this.students.endWith(signal).start(0))
  }

  selectClass(index: number): void {
    // Picking the present class again starts no load.
    if (index !== this.selectedClassIndex) void this.head.show(this.students.start(index))
  }

  /** Asks the user, sends the request, and lets the server say what has become of the students. */
  async reopen(
    meant: readonly Row[],
    question: Pick<ZVQuestion, 'message' | 'barrierDismissible'>,
    sender: () => ZVNetSender,
  ): Promise<void> {
    const { signal, source } = this
    const areReopened = haveBecome<Row>({
      meant,
      idOf: (one) => source.idOf(one),
      isSo: (one) => !source.canReopen(one),
    })
    // The request is built only after the user agrees; `false` ends the attempt before `sender` is
    // called.
    const prepare = async () => {
      const asked = { ...question, left: '再想想', right: '确认重开', signal }
      if (!(await ZVConfirm.ask(asked))) return false
      // Success is read from freshly loaded rows, not from the reply to the request alone.
      const isDone = () => shows(this.students.reload(), areReopened)
      return { sender: sender(), isDone, onDone: () => this.showReopened(meant) }
    }
    await this.writer.run(prepare, { about: meant })
  }

  /** A load will follow, but the next tap may come first. */
  private showReopened(meant: readonly Row[]): void {
    const { source, students } = this
    // Rows are matched by id, since a load in between may have brought new objects for the same
    // students.
    const ids = new Set(meant.map((one) => source.idOf(one)))
    const after = (one: Row) => (ids.has(source.idOf(one)) ? source.reopened(one) : one)
    if (students.value) students.set(students.value.map(after))
  }

  private async request(index: number, signal: AbortSignal): Promise<QorAnswer<Row[]>> {
    // A failure here leaves the list empty, so the next load asks for the classes again; once they
    // are held, changing class asks for students only.
    if (this.classList.length === 0) {
      const classes = await this.source.classes(signal)
      if (classes.status !== 'done') return classes
      this.takeClasses(classes.value)
    }
    // With no classes, index 0 finds nothing and the answer is an empty list, not a failure.
    const chosen = this.classList[index]
    return chosen ? this.source.students(chosen.id, signal) : done([])
  }

  /**
   * A method of its own so that MobX runs the assignment as an action, which the rest of `request`
   * no longer is after an `await`.
   */
  private takeClasses(classes: ReopenClass[]): void {
    this.classList = classes
  }
}
