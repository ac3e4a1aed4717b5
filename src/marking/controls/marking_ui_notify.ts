import { makeAutoObservable } from 'mobx'

export type MNButtonTitle =
  | '继续批阅'
  | '重阅'
  | '问题卷'
  | '进度'
  | '记录'
  | '原卷'
  | '原题'
  | '打分板'
  | '设置'

/** A button of the top bar. */
export interface MNButtonModel {
  readonly title: MNButtonTitle
  /** Its picture in the menu of the upright bar. */
  readonly image: string
  enabled: boolean
  show: boolean
}

export type MBCButtonName = 'pen' | 'eraser' | 'right' | 'wrong' | 'rotate_left' | 'rotate_right'

/** A tool of the strip over the answer board. */
export interface MBCButtonModel {
  readonly name: MBCButtonName
  readonly label: string
  readonly normalImage: string
  readonly selectedImage: string
  selected: boolean
  show: boolean
}

/** What the screen offers to a teacher who has no task of his own left. */
export interface AssistViewModel {
  readonly message: string
  readonly showModifyMarked: boolean
  readonly showAssist: boolean
}

export type AnswerFlag = 'EXCELLENT' | 'TYPICAL_MISTAKE' | ''

/** What the bar, the tools and the notes need to know of the answer on the screen. */
interface MarkingUIAnswer {
  /** Any other text than "EXCELLENT" is a typical mistake. Absent: the answer takes no flag. */
  flag?: string | undefined
  hasComment?: boolean
  hasEarlierMarkers?: boolean
}

/** The parts of the marking screen that can be switched on and off. */
interface MarkingUIFlags {
  /** Nothing is known of the first answer yet: there are only the back arrow and the ring. */
  isOpening: boolean
  showNavControllerBtn: boolean
  /** The top bar tells the number of all tasks. */
  showMarkingCount: boolean
  /** The reason for which the answer was sent back is unfolded. */
  showCallBackComment: boolean
  /** What earlier markers gave. */
  showTeacherMarkingInfo: boolean
  /** The keypad stands in place of the score columns. */
  scoreBoardShow: boolean
  /** The tool strip is out. */
  boardControllerShow: boolean
}

/** The buttons of the marking screen, and which of its parts are shown. */
export class MarkingUINotify implements MarkingUIFlags {
  isOpening = true
  showNavControllerBtn = true
  showMarkingCount = false
  showCallBackComment = false
  showTeacherMarkingInfo = false
  boardControllerShow = false
  private wantsScoreBoard = false
  assistViewModel: AssistViewModel = {
    message: '',
    showModifyMarked: false,
    showAssist: false,
  }

  readonly navButtons: readonly MNButtonModel[]
  readonly boardControllerButtons: readonly MBCButtonModel[] = [
    tool('pen', '画笔', 'wb_pen_normal', 'wb_pen_selected'),
    tool('eraser', '撤销', 'wb_func_eraser'),
    tool('right', '优秀作答', 'wb_func_right', 'wb_func_right_selected'),
    tool('wrong', '典型错误', 'wb_func_wrong', 'wb_func_wrong_selected'),
    { ...tool('rotate_left', '向左旋转', 'wb_func_rotate_left'), show: false },
    { ...tool('rotate_right', '向右旋转', 'wb_func_rotate_right'), show: false },
  ]

  /** `titles`: the buttons of the top bar, from the left. */
  constructor(titles: readonly MNButtonTitle[] = usualTitles) {
    this.navButtons = titles.map(navButton)
    makeAutoObservable(this, {}, { autoBind: true })
  }

  change(flags: Partial<MarkingUIFlags>): void {
    Object.assign(this, flags)
  }

  /** `show` is left as it is unless it is given. */
  changeNavButtonState(title: MNButtonTitle, enabled: boolean, show?: boolean): void {
    const button = this.navButtons.find((one) => one.title === title)
    if (button) Object.assign(button, { enabled, show: show ?? button.show })
  }

  changeControllerButtonState(name: MBCButtonName, selected: boolean, show = true): void {
    const button = this.boardControllerButtons.find((one) => one.name === name)
    if (button) Object.assign(button, { selected, show })
  }

  /** Where it has no use, neither has its button, and with that it comes back. */
  get scoreBoardShow(): boolean {
    const button = this.navButtons.find(({ title }) => title === '打分板')
    return this.wantsScoreBoard && button?.enabled === true && button.show
  }

  set scoreBoardShow(isWanted: boolean) {
    this.wantsScoreBoard = isWanted
  }

  /** Switches a tool over; the two flags are never on together. Whether it is on now. */
  tapTool(name: MBCButtonName): boolean {
    const selected = !this.isToolSelected(name)
    if (name === 'right' || name === 'wrong') this.clearAnswerFlag()
    this.changeControllerButtonState(name, selected)
    return selected
  }

  isToolSelected(name: MBCButtonName): boolean {
    return this.boardControllerButtons.some((one) => one.name === name && one.selected)
  }

  get answerFlag(): AnswerFlag {
    if (this.isToolSelected('right')) return 'EXCELLENT'
    return this.isToolSelected('wrong') ? 'TYPICAL_MISTAKE' : ''
  }

  /** Another answer is on the screen. */
  updateDataSource({ flag, hasComment = false, hasEarlierMarkers = false }: MarkingUIAnswer): void {
    const canBeFlagged = flag !== undefined
    this.changeControllerButtonState('right', flag === 'EXCELLENT', canBeFlagged)
    this.changeControllerButtonState('wrong', Boolean(flag) && flag !== 'EXCELLENT', canBeFlagged)
    this.showCallBackComment = hasComment
    this.showTeacherMarkingInfo = hasEarlierMarkers
  }

  /** The keypad is for items that are scored with numbers. */
  updateUIData(isScored: boolean): void {
    this.changeNavButtonState('打分板', isScored)
  }

  showAssistView(message: string, showModifyMarked: boolean, showAssist: boolean): void {
    this.assistViewModel = { message, showModifyMarked, showAssist }
  }

  /** Hidden flags stay hidden. */
  clearAnswerFlag(): void {
    for (const button of this.boardControllerButtons) {
      if (button.name === 'right' || button.name === 'wrong') button.selected = false
    }
  }
}

const usualTitles = [
  '继续批阅',
  '重阅',
  '问题卷',
  '进度',
  '记录',
  '原卷',
  '打分板',
  '设置',
] as const

const menuImages: Partial<Record<MNButtonTitle, string>> = {
  继续批阅: 'icon_appealMore_continue',
  重阅: 'icon_appealMore_reset',
  问题卷: 'icon_appealMore_exception',
  进度: 'icon_appealMore_progress',
  记录: 'icon_appealMore_record',
  原卷: 'ic_original_paper_port',
  原题: 'icon_original_question',
}

function navButton(title: MNButtonTitle): MNButtonModel {
  return { title, image: menuImages[title] ?? '', enabled: true, show: title !== '继续批阅' }
}

function tool(
  name: MBCButtonName,
  label: string,
  normalImage: string,
  selectedImage = normalImage,
): MBCButtonModel {
  return { name, label, normalImage, selectedImage, selected: false, show: true }
}
