/*
 * Keeps the marking setting and the moved score boxes in the device's preferences, and holds the
 * live copies that the screen observes. Loading a place calls `restoreLocalState`, moving a box
 * calls `persistLocalState`, and a submitted group is cleared and then barred from being written
 * again. Storage keys are built from the user, class, mode and place, so these don't mix. Failed
 * reads count as nothing stored, and failed writes are ignored.
 */
import { makeAutoObservable, observable, observableRef } from 'mobx'
import { host } from '../../../../host/current_host'
import type { BoxPlace } from '../../../../marking/controls/boxes/marking_box_places'
import { MarkingDisplay } from '../../../../marking/flow/marking_display'
import { QorUser } from '../../../../model/qor_user'
import type { HomeworkMarkingSetting } from '../../../homeworkMarking/settings/homework_marking_setting'
import type { ClassworkActivity } from './classwork_activity'
import type { ClassworkPlace } from './classwork_place'
import { offsetsText, readOffsets, readSetting, settingText } from './classwork_stored_values'

interface Needs {
  place: ClassworkPlace
  activity: ClassworkActivity
}

/** What the device keeps for the screen: its setting, and where the score boxes lie. */
export class ClassworkLocalState {
  setting: HomeworkMarkingSetting = readSetting()
  /** By question and item, for all students. */
  readonly boxOffsets = observable.map<string, BoxPlace>({}, { deep: false })
  /**
   * Without this, moving a box after the submit would store the group again.
   */
  private readonly submittedStorageKeys = new Set<string>()
  private readonly display = new MarkingDisplay({
    work: 'classwork',
    // A function, so that the display reads the setting of the moment and not the one from
    // construction.
    wanted: () => this.setting.appealDirection,
  })
  private readonly needs: Needs
  /** The screen may end after a logout. */
  private readonly userId = QorUser.instance.id

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<ClassworkLocalState, 'needs' | 'submittedStorageKeys'>(this, {
      setting: observableRef,
      boxOffsets: false,
      submittedStorageKeys: false,
      needs: false,
    })
  }

  open(signal: AbortSignal): void {
    this.display.endWith(signal)
  }

  /**
   * A load that is still to come passes its own place, because the current one stays on the screen
   * until that load is done.
   */
  async restoreLocalState(load: AbortSignal, place = this.needs.place): Promise<void> {
    // Both keys are taken before the wait, so that what is read and what is removed belong to the
    // same place.
    const storageKey = this.storageKeyOf(place)
    const settingKey = this.settingKeyOf(place)
    const [offsets, setting] = await Promise.all([read(storageKey), read(settingKey)])
    // An aborted load must not put its setting over that of a newer one.
    if (load.aborted) return
    const places = offsets ? readOffsets(offsets) : []
    // Stored text that can't be read as offsets is removed, and the boxes go on without it. Having
    // no stored text is the normal case and leaves an empty list.
    if (!places) store(storageKey, undefined)
    this.take(readSetting(setting), places)
    // Comes after `take`, since the display asks for the direction in the new setting.
    this.display.applyDirection()
  }

  persistLocalState(): void {
    const { storageKey, boxOffsets } = this
    const isWaiting = !this.submittedStorageKeys.has(storageKey)
    // Nothing is written while a load or submit is running, or after a failed load. An empty map
    // is not stored either.
    if (this.needs.activity.status === 'ready' && isWaiting && boxOffsets.size > 0) {
      store(storageKey, offsetsText(boxOffsets))
    }
  }

  /** The current group is submitted: nothing is kept for it any more. */
  clearLocalState(): void {
    // The key is marked before the removal starts, so a later `persistLocalState` can't bring the
    // entry back.
    this.submittedStorageKeys.add(this.storageKey)
    store(this.storageKey, undefined)
  }

  changeSetting(edited: HomeworkMarkingSetting): void {
    this.setting = edited
    store(this.settingKeyOf(this.needs.place), settingText(edited))
    this.display.applyAfterSheet()
  }

  private take(setting: HomeworkMarkingSetting, places: [string, BoxPlace][] = []): void {
    this.setting = setting
    // Merging keeps boxes moved earlier on this screen. A stored offset replaces the one with the
    // same key.
    this.boxOffsets.merge(places)
  }

  private get storageKey(): string {
    return this.storageKeyOf(this.needs.place)
  }

  private storageKeyOf(place: ClassworkPlace): string {
    const { entry, student, currentGroupTotalSeqs, currentMarkingItems } = place
    // Items of one question share an answer, so the set drops repeated missions. An item without
    // an answer counts as 0.
    const missions = new Set(currentMarkingItems.map(({ answer }) => answer?.missionId ?? 0))
    const draftKey = [entry.classworkId, student.stuId, currentGroupTotalSeqs, [...missions]]
    // Inner lists are joined by commas: classwork 5, student 7, questions 3 and 4 and mission 81
    // end in "5:7:3,4:81".
    return ['classwork_marking_v2', this.scope, ...draftKey].join(':')
  }

  private settingKeyOf(place: ClassworkPlace): string {
    const { byQuestion, student, currentGroupTotalSeqs } = place
    // By question the setting belongs to the group's first question and holds for all its
    // students. By student it belongs to the student, whatever the group.
    const position = byQuestion ? (currentGroupTotalSeqs[0] ?? 0) : student.stuId
    return `classwork_marking_setting_v1:${this.scope}:${position}`
  }

  private get scope(): string {
    const { classId, mode } = this.needs.place.entry
    return `${this.userId}:${classId}:${mode}`
  }
}

// Marking goes on without what the device can't keep

async function read(key: string): Promise<string | undefined> {
  const { preferences } = host()
  // A rejected read or a value that is no string becomes undefined, which callers treat as nothing
  // stored.
  const value = await preferences.get(key).catch(() => undefined)
  return typeof value === 'string' ? value : undefined
}

function store(key: string, text: string | undefined): void {
  const { preferences } = host()
  const written = text === undefined ? preferences.remove(key) : preferences.set(key, text)
  // Nobody waits for the write, so the rejection is caught here, or it would surface as unhandled.
  written.catch(() => {})
}
