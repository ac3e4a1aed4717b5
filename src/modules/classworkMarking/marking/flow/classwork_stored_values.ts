/*
 * Converts a classwork's marking setting and the offsets of its score boxes to JSON text and back.
 * Each reader mirrors its writer, so a key or a number code changed in one must change in the
 * other. Damaged text is handled differently on the two sides: a setting falls back field by
 * field, while offsets come back as undefined for the caller to deal with.
 */
import { kind, qorModel } from '../../../../json/qor_model'
import type { BoxPlace } from '../../../../marking/controls/boxes/marking_box_places'
import {
  defaultHomeworkMarkingSetting,
  type HomeworkMarkingSetting,
} from '../../../homeworkMarking/settings/homework_marking_setting'

// The texts in which the preferences keep a classwork's setting and the places of its score boxes

const settingVersion = 2

const { any } = kind
const StoredSetting = qorModel({
  settingVersion: any,
  autoSubmit: any,
  picDirection: any,
  step: kind.lenient.text,
  pointsStr: kind.lenient.text,
  appealDirection: any,
  scoreBoxTransparent: any,
  showAllCorrectButton: any,
  showAllWrongButton: any,
})

/** What can't be read gives the defaults. */
export function readSetting(text = '{}'): HomeworkMarkingSetting {
  // Damaged text ends up as the same empty record as '{}', so the fallbacks below are the single
  // place where missing values are settled.
  const stored = attempt(() => StoredSetting(JSON.parse(text))) ?? StoredSetting({})
  // Flags and directions are compared with one exact value, and anything else falls to the other
  // side: picDirection 0 is horizontal, but 1, "0" or a missing value is vertical. A step of "0",
  // "" or "abc" fails the test and becomes "1".
  return {
    ...defaultHomeworkMarkingSetting,
    // a record of an earlier version never turns it on
    autoSubmit: stored.settingVersion === settingVersion && stored.autoSubmit === true,
    picDirection: stored.picDirection === 0 ? 'horizontal' : 'vertical',
    step: Number(stored.step) > 0 ? stored.step : '1',
    pointsStr: stored.pointsStr,
    appealDirection: stored.appealDirection === 1 ? 'vertical' : 'horizontal',
    scoreBoxTransparent: stored.scoreBoxTransparent !== false,
    showAllCorrectButton: stored.showAllCorrectButton === true,
    showAllWrongButton: stored.showAllWrongButton === true,
  }
}

export function settingText(setting: HomeworkMarkingSetting): string {
  return JSON.stringify({
    settingVersion,
    autoSubmit: setting.autoSubmit,
    picDirection: setting.picDirection === 'horizontal' ? 0 : 1,
    step: setting.step,
    pointsStr: setting.pointsStr,
    appealDirection: setting.appealDirection === 'horizontal' ? 0 : 1,
    scoreBoxTransparent: setting.scoreBoxTransparent,
    showAllCorrectButton: setting.showAllCorrectButton,
    showAllWrongButton: setting.showAllWrongButton,
  })
}

const StoredOffsets = qorModel({ offsets: kind.map })
const Pair = kind.whole(kind.required(kind.real))

/** Entries that are no pair are passed over. Undefined: the text is damaged. */
export function readOffsets(text: string): [string, BoxPlace][] | undefined {
  // The length is tested before Pair reads the value, so [1] or [1, 2, 3] costs only its own
  // entry, while an exception anywhere in the chain costs the whole text.
  return attempt(() =>
    Object.entries(StoredOffsets(JSON.parse(text)).offsets)
      .filter(([, pair]) => Array.isArray(pair) && pair.length === 2)
      .map(([key, pair]) => {
        const [x = 0, y = 0] = Pair(pair)
        return [key, { x, y }]
      }),
  )
}

export function offsetsText(offsets: ReadonlyMap<string, BoxPlace>): string {
  // A box 'a' at x 3 and y 4 is written as {"offsets":{"a":[3,4]}}; the order x, y is what the
  // reader relies on.
  const pairs = [...offsets].map(([key, { x, y }]) => [key, [x, y]])
  return JSON.stringify({ offsets: Object.fromEntries(pairs) })
}

/**
 * Catches only what is thrown while read runs, so read must be synchronous: a rejected promise
 * would pass through as a value.
 */
function attempt<T>(read: () => T): T | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
}
