import { ZVConfirm } from '../../kit/alerts/zv_confirm'

/** A picture that was turned is put back without a question, unless something else was given too. */
const trifle = 'turned'

/** What one answer has, by names that mean the same on the screen and at the school: "1": "2.5", "flag": "". */
export type WalkFields = Readonly<Record<string, string>>
/** By the answers' ids. */
export type WalkAnswers = ReadonlyMap<string, WalkFields>

/** What a step may do beside looking. Without any of it, nothing may change for any answer. */
export interface WalkDeed {
  /** What changes on the screen is the teacher's work. */
  gives?: boolean
  /** All that was given is taken back: an open answer has only what it begins with. */
  clears?: boolean
  /** The whole screen gets this score, also what has it already. */
  givesAll?: boolean
  /** The teacher hands in what the screen shows, also what an answer began with. */
  submits?: boolean
  /** What can't be marked is reported, which takes the place of all that was given. */
  reports?: boolean
  /** The teacher was asked, and gives up what was changed on the screen. */
  givesUp?: boolean
  /** A choice that may lead to another way to score, which takes the place of what was given before. */
  chooses?: boolean
  /** What is up already is chosen once more. */
  stays?: boolean
  /** The app is gone, with all that was not submitted. */
  restarts?: boolean
  /** Somebody else at the school acts. */
  plays?: boolean
}

export interface WalkScene {
  /** The answers that can be seen. A field that the screen doesn't show is absent. */
  readonly shown: WalkAnswers
  /** All answers at the school that the teacher could meet. */
  readonly stored: WalkAnswers
  /** What an answer has that nobody has marked: a list's default, the start of click marks. */
  startOf(id: string): WalkFields
  /** How the question is scored now. */
  readonly way: string
  /** The screen is left. */
  readonly isClosed: boolean
  /** What was given up is gone from answers without a result, too. */
  readonly forgets?: boolean
  /** What else is wrong with what stands on the screen. */
  readonly flaw?: string | undefined
}

/**
 * Knows what the teacher has given each answer, and holds the app to it:
 * - The school stores what the screen showed, and only what the teacher gave or handed in.
 * - The screen shows that work, or else what is stored, or else what answers begin with.
 * - Work is not dropped without a question, and nothing is asked where there is none.
 */
export class WalkJudge {
  fault: string | undefined = undefined
  private readonly scene: WalkScene
  private readonly work = new Map<string, Map<string, string>>()
  private stored: WalkAnswers
  private before: WalkAnswers = new Map()
  private sent: WalkAnswers = new Map()
  private deed: WalkDeed = {}
  private question: string | undefined = undefined
  private way = ''
  /** The last tap has changed nothing that can be seen. */
  private isIdle = false
  /** Others have changed them, or the teacher gave them up: what the screen says of them is not judged. */
  private readonly unclear = new Set<string>()
  /** No reply has come about them. Until they come again, the app may ask although nothing waits. */
  private readonly doubted = new Set<string>()
  /** What the teacher may have given although it stood there already. */
  private readonly confirmed = new Set<string>()
  /** Their work was done in another way, or unclear, and may be gone when they are shown again. */
  private readonly loose = new Set<string>()
  /** The school has their reports, and the screen has not shown them as problem papers since. */
  private readonly unseen = new Set<string>()
  /** No reply has come to their reports, which were to take the place of the work. */
  private readonly reported = new Set<string>()

  constructor(scene: WalkScene) {
    this.scene = scene
    this.stored = scene.stored
  }

  begin(deed: WalkDeed): void {
    this.deed = deed
    this.before = this.scene.shown
    this.question = questionUp()
    this.way = this.scene.way
    if (deed.givesUp) this.giveUp()
  }

  /** A request goes out, or was answered. */
  hear(isDone: boolean): void {
    if (this.deed.plays) return
    if (isDone) this.compareStored()
    else this.sent = this.scene.shown
  }

  /** No reply comes. The app may not know what the school has of what was on the screen. */
  doubt(): void {
    for (const id of this.sent.keys()) {
      this.doubted.add(id)
      if (!this.deed.reports) continue
      this.reported.add(id)
      this.forgetStart(id)
    }
  }

  /** What an answer had only begun with may be gone after its report, and the saved result be back. */
  private forgetStart(id: string): void {
    const [work, start] = [this.work.get(id), this.scene.startOf(id)]
    for (const [name, value] of work ?? []) {
      if (value !== start[name]) continue
      work?.delete(name)
      this.confirmed.add(claim(id, name, value))
    }
  }

  end(): void {
    const { scene, deed } = this
    if (deed.plays) this.followOthers()
    if (deed.restarts) this.work.clear()
    if (scene.isClosed) {
      const isAsked = this.question !== undefined
      if (!isAsked && this.hasWork([...this.work.keys()], 'surely'))
        this.blame('work is dropped without a question')
      this.work.clear()
    }
    if (this.isOtherWay) for (const id of this.work.keys()) this.loose.add(id)
    this.compareShown()
    this.judgeQuestion()
    if (scene.flaw) this.blame(scene.flaw)
  }

  private compareStored(): void {
    const { stored } = this.scene
    for (const [id, fields] of stored) {
      const before = this.stored.get(id) ?? fields
      const changed = Object.keys(fields).filter((name) => fields[name] !== before[name])
      if (changed.includes('problem')) this.judgeReport(id, fields)
      const isReport = this.isReport(id, fields)
      // until another answer comes, the screen may show what the report took away
      if (isReport) this.unclear.add(id)
      else for (const name of changed) this.judgeStored(id, name, fields[name] ?? '')
      if (changed.length > 0 || isReport) this.work.delete(id)
      // it may have been submitted, and be what was stored before
      else if (this.deed.gives && this.sent.has(id)) this.loose.add(id)
    }
    this.stored = stored
  }

  /** Whoever takes back a report has seen that there is one. */
  private judgeReport(id: string, { problem }: WalkFields): void {
    if (problem) this.unseen.add(id)
    else if (this.unseen.delete(id)) this.blame('a report is taken back that was not shown')
  }

  /** The teacher has reported the answer, now or before in a list. */
  private isReport(id: string, { problem }: WalkFields): boolean {
    const isGiven = this.deed.reports || this.work.get(id)?.get('problem') === problem
    return problem === '是' && isGiven && this.sent.has(id)
  }

  private judgeStored(id: string, name: string, value: string): void {
    const { deed, sent, before, scene } = this
    const answer = sent.get(id)
    if (!answer) {
      this.blame('a result is stored for an answer that is not on the screen')
      return
    }
    const shown = answer[name] ?? value
    if (shown !== value)
      this.blame(`the school stores another ${kindOf(name)} than the screen shows`)
    // with 自动提交, a tap that repeats what stood there may submit it
    const isTapped = before.get(id)?.[name] !== value || isSame(answer, before.get(id))
    const isGiven = this.work.get(id)?.get(name) === value || (deed.gives && isTapped)
    const isHandedIn = (deed.submits || deed.givesAll) && scene.startOf(id)[name] === value
    const isConfirmed = this.confirmed.has(claim(id, name, value))
    if (!isGiven && !isHandedIn && !isConfirmed && !this.unclear.has(id))
      this.blame(`a ${kindOf(name)} is stored that nobody gave`)
  }

  private compareShown(): void {
    const { shown } = this.scene
    this.isIdle = [...shown].every(([id, fields]) => isSame(fields, this.before.get(id)))
    for (const [id, fields] of shown) {
      if (fields['problem']) this.unseen.delete(id)
      for (const [name, value] of Object.entries(fields)) this.judgeShown(id, name, value)
    }
    for (const id of this.before.keys())
      if (!shown.has(id) && this.unclear.delete(id)) this.loose.add(id)
    for (const id of shown.keys()) {
      this.loose.delete(id)
      this.reported.delete(id)
      if (!this.before.has(id)) this.doubted.delete(id)
    }
  }

  private judgeShown(id: string, name: string, value: string): void {
    const { deed, before } = this
    const work = this.work.get(id) ?? new Map<string, string>()
    const stored = this.stored.get(id) ?? {}
    const start = this.scene.startOf(id)[name]
    const former = before.get(id)?.[name]
    const isGiven = former !== value || (deed.givesAll && kindOf(name) === 'score' && value)
    if (deed.gives && former !== undefined && isGiven) {
      if (deed.clears && !stored[name] && value === start) work.delete(name)
      else this.work.set(id, work.set(name, value))
      return
    }
    // the zeros of a report are no scores
    if (work.get('problem') && kindOf(name) === 'score') return
    const isNew = value !== '' && value !== stored[name]
    if (deed.gives && isNew && this.isIdle) this.confirmed.add(claim(id, name, value))
    const given = work.get(name)
    const isSaved = Boolean(stored[name])
    const isBegunAnew = this.isOtherWay || (this.loose.has(id) && !isSaved)
    if (isBegunAnew && value === start) {
      // chosen for a saved answer, it is a correction
      if (isSaved) this.work.set(id, work.set(name, value))
      else if (work.delete(name) && given === value) this.confirmed.add(claim(id, name, value))
      return
    }
    const own = stored[name] || (start ?? '')
    if (value === (given ?? own) || this.isUnclear(id)) return
    // the app may not know that there is a result, and a report that is taken back leaves none
    const isWithdrawn = stored['problem'] && kindOf(name) === 'score'
    const hasNone = this.doubted.has(id) || (isWithdrawn && (!given || this.isOtherWay))
    const isUnknown = value === '' && hasNone
    if (value !== own && !isUnknown && !this.confirmed.has(claim(id, name, value)))
      this.blame(`the screen shows a ${kindOf(name)} that nobody gave`)
    else if (value === own && given && name !== trifle && !this.isExcused(id, name))
      this.blame(`a given ${kindOf(name)} is gone`)
    work.delete(name)
  }

  /** A report may never be lost. It takes the place of all else, also when the school had it before. */
  private isExcused(id: string, name: string): boolean {
    const isMeant = this.deed.reports || this.reported.has(id)
    const isReported = isMeant && this.stored.get(id)?.['problem'] === '是'
    return (this.loose.has(id) || isReported) && name !== 'problem'
  }

  /** So is an answer that the school has taken away, until the app hears of it. */
  private isUnclear(id: string): boolean {
    return this.unclear.has(id) || !this.stored.has(id)
  }

  private get isOtherWay(): boolean {
    return this.deed.chooses === true && this.scene.way !== this.way
  }

  private judgeQuestion(): void {
    const question = questionUp()
    if (question === this.question || !question?.includes('批改尚未提交')) return
    const left = [...this.stored.keys(), ...this.unclear, ...this.loose]
    const ids = question.startsWith('当前') ? this.before.keys() : left
    if (this.deed.stays || !this.hasWork([...ids], 'perhaps'))
      this.blame('the screen asks about work, and there is none')
  }

  private hasWork(ids: readonly string[], how: 'surely' | 'perhaps'): boolean {
    return ids.some((id) => {
      if (this.isUnclear(id) || this.loose.has(id) || this.reported.has(id))
        return how === 'perhaps'
      const isConfirmed = [...this.confirmed].some((one) => one.startsWith(`${id} `))
      if (how === 'perhaps' && (isConfirmed || this.doubted.has(id))) return true
      const [stored, start] = [this.stored.get(id) ?? {}, this.scene.startOf(id)]
      return [...(this.work.get(id) ?? [])].some(([name, value]) => {
        // a report made in a list waits, also when the school has one
        const isReport = name === 'problem' && value === '是'
        if (value === (stored[name] ?? '') && !isReport) return false
        if (name === trifle) return how === 'perhaps'
        return how === 'perhaps' || (value !== '' && value !== (start[name] ?? ''))
      })
    })
  }

  /** What was given to answers without a result stays with them. */
  private giveUp(): void {
    for (const id of this.before.keys()) {
      // a flag outlives the result
      const isSaved = Object.entries(this.stored.get(id) ?? {}).some(
        ([name, value]) => kindOf(name) === 'score' && value,
      )
      if (!isSaved && !this.scene.forgets) continue
      this.work.delete(id)
      // it may still be seen under another question
      this.unclear.add(id)
    }
  }

  private followOthers(): void {
    const { stored } = this.scene
    for (const [id, fields] of [...this.stored, ...stored]) {
      const [before, now] = [this.stored.get(id), stored.get(id)]
      if (isSame(fields, now) && isSame(fields, before)) continue
      // the app may not know that the school had a result, and go on with the work
      if (this.doubted.has(id))
        for (const given of [...Object.entries(before ?? {}), ...(this.work.get(id) ?? [])])
          this.confirmed.add(claim(id, ...given))
      this.work.delete(id)
      this.unclear.add(id)
    }
    this.stored = stored
  }

  private blame(fault: string): void {
    this.fault ??= fault
  }
}

function isSame(fields: WalkFields, others: WalkFields | undefined): boolean {
  return Object.keys(fields).every((name) => fields[name] === others?.[name])
}

function claim(id: string, name: string, value: string): string {
  return [id, name, value].join(' ')
}

function kindOf(name: string): string {
  return /^\d+$/.test(name) ? 'score' : name
}

/** What the screen asks now. */
export function questionUp(): string | undefined {
  return ZVConfirm.shown?.message as string | undefined
}
