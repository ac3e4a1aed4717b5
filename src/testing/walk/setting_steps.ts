/*
 * Turns the present state of a settings sheet into the steps a walk may draw from. Each candidate
 * is a row of condition, name and act: rows whose condition fails drop out, the others get a
 * weight by their name, and two ways to leave the sheet follow. Conditions are evaluated when the
 * list is built, but acts run later on the sheet, so a list describes only the moment of its call.
 */
import type { MarkingSetting } from '../../marking/models/marking_setting'
import type { MarkingSettingViewState } from '../../marking/settings/marking_setting_view_state'
import type { WalkStep } from './walk'

/** They hardly matter to a score. */
const looks = /^(图片|横屏|步长|首个|同时)/

/** Every choice that the sheet 设置 of an exam offers now. */
export function settingSteps(
  sheet: MarkingSettingViewState,
  close: (edited?: MarkingSetting) => void,
): WalkStep[] {
  const { setting, question, offeredClickScores: clicks, defaultScores } = sheet
  const isClick = setting.appealType === 'click'
  // Names must stay unique, because a walk is repeated by looking up the first step with the same
  // name. They also set the weight: 横屏 matches `looks` and gets 0.2, 对错批阅 gets 1.
  const choices: [isOffered: boolean, name: string, act: () => void][] = [
    [sheet.isExam && !question.isFill, '单题批阅', () => sheet.chooseBatchMode('0')],
    [
      sheet.isExam && !question.isFill && question.canClickMarking,
      '批量批阅',
      () => sheet.chooseBatchMode('1'),
    ],
    [sheet.appealTypes.includes('right'), '对错批阅', () => sheet.chooseAppealType('right')],
    [sheet.appealTypes.length > 1, '分值批阅', () => sheet.chooseAppealType('score')],
    [
      sheet.appealTypes.includes('click') && sheet.canClick,
      '点击打分',
      () => sheet.chooseAppealType('click'),
    ],
    [sheet.canAutoSubmit, '自动提交', () => sheet.switchAutoSubmit()],
    [sheet.isBatch, '同时批阅2人', () => setting.change({ appealCount: 2 })],
    [sheet.isBatch, '同时批阅3人', () => setting.change({ appealCount: 3 })],
    [isClick, '加法', () => setting.change({ clickType: 'plus' })],
    [isClick, '减法', () => setting.change({ clickType: 'sub' })],
    [
      isClick && clicks[0] !== undefined,
      '首个分值',
      () => clicks[0] && sheet.switchClickScore(clicks[0]),
    ],
    [
      setting.appealType === 'score' && !sheet.hasAppointScore,
      '步长0.5',
      () => sheet.chooseStep(0.5),
    ],
    [!sheet.isBatch, '图片横向', () => setting.change({ picDirenction: 'horizontal' })],
    [true, '横屏', () => setting.change({ appealDirection: 'horizontal' })],
  ]
  // 默认无 needs only `hasDefault`; the other defaults need both flags.
  const canChoose = sheet.hasDefault && sheet.canHaveDefault
  const defaults: typeof choices = [
    [sheet.hasDefault, '默认无', () => setting.change({ defaultValue: 'none' })],
    [canChoose, '默认全对', () => setting.change({ defaultValue: 'right' })],
    [canChoose, '默认全错', () => setting.change({ defaultValue: 'wrong' })],
    [
      canChoose && setting.appealType !== 'right',
      '默认分值',
      () => setting.change({ defaultValue: 'score', defaultScoreValue: defaultScores[1] ?? '' }),
    ],
  ]
  // 确定, with 4, is drawn twenty times as often as a choice with 0.2. Only 确定 has `chooses`, which
  // lets the judge accept that a new way of scoring replaces earlier work.
  return [
    ...[...choices, ...defaults].flatMap(([isOffered, name, act]) =>
      isOffered ? [{ name, act, weight: looks.test(name) ? 0.2 : 1 }] : [],
    ),
    { name: '确定', weight: 4, chooses: true, act: () => confirm(sheet, close) },
    { name: '关闭设置', weight: 0.5, act: () => close() },
  ]
}

function confirm(sheet: MarkingSettingViewState, close: (edited?: MarkingSetting) => void): void {
  const edited = sheet.confirm()
  // Without a result the sheet stays open; leaving without a setting is up to 关闭设置.
  if (edited) close(edited)
}
