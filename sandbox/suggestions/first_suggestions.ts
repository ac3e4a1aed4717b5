/*
 * Turns a fixed list of plans into the suggestions that the sandbox starts with. For each plan
 * `firstSuggestions` finds the sender through `senderOf`, counts the time back from now and adds
 * an answer if there is one. A plan's index does more than order the list: it picks the student
 * within a class and forms a parent's id and phone number. Exercise book pages are put into the
 * state's storage on the way, so a call changes the state.
 */
import type { SandboxState } from '../school/sandbox_state'
import { bookHeading } from '../sheets/book_page'
import type { Submitter, Suggestion } from './suggestion'

interface Plan {
  /** An account's name, or the place of a class: one of its students writes, or their parent. */
  from: string | { student: number } | { parent: number[] }
  /**
   * Fractions are allowed: 0.2 is 4.8 hours ago.
   */
  daysAgo: number
  comment: string
  /** Pages of an exercise book, each with a question and the lines of its answer. */
  photos?: string[][]
  /**
   * The text of the answer. With neither this nor `declined` the suggestion is still open; if both
   * were given, this one would win.
   */
  solved?: string
  declined?: string
}

/**
 * Inserting or moving an entry shifts the index of those behind it, and so changes which students
 * write and which ids the parents get. The first entry of a student stands at index 6, so it takes
 * the seventh student of its class.
 */
const plans: Plan[] = [
  {
    from: 'teacher',
    daysAgo: 1,
    comment: '初二年级数学周测的答题卡扫描后有些偏淡，阅卷时不易辨认，希望能调整扫描设置。',
  },
  {
    from: 'teacher',
    daysAgo: 12,
    comment: '建议在学情分析中增加近三次考试的对比，方便家长会使用。',
    solved: '感谢您的建议，该功能已列入下学期的改进计划。',
  },
  {
    from: 'teacher',
    daysAgo: 40,
    comment: '班级名单中缺少一名转学来的学生。',
    solved: '名单已更新，请刷新后查看。',
  },
  {
    from: 'md_j02_english_2',
    daysAgo: 3,
    comment: '希望朗读作业的点评可以保存常用语，每次重新输入比较费时。',
  },
  { from: 'operator', daysAgo: 5, comment: '文印室的扫描仪进纸时经常卡纸，期末考试前请安排检修。' },
  {
    from: 'qh_p06_chinese_1',
    daysAgo: 2,
    comment: '六年级教室的投影仪显示偏暗，讲评时后排看不清。',
  },
  {
    from: { student: 6 },
    daysAgo: 0.2,
    comment: '这两道题我的答案和参考答案一样，却被判成了错误，请老师再看一下。',
    photos: [
      ['解方程：3x－5＝x＋7', '解：3x－x＝7＋5', '2x＝12', 'x＝6'],
      ['计算：(x＋3)(x－3)＋9', '解：原式＝x·x－9＋9', '＝x·x'],
    ],
  },
  { from: { student: 7 }, daysAgo: 1.1, comment: '假期作业的讲解视频播放到一半就没有声音了。' },
  {
    from: { student: 0 },
    daysAgo: 2.3,
    comment: '拍照上传作业时总是提示失败，换了手机也一样。',
    solved: '当晚服务器在维护，现已恢复，已请老师为你重新开放提交。',
  },
  { from: { student: 8 }, daysAgo: 4.1, comment: '希望错题本可以按知识点分类导出。' },
  {
    from: { student: 4 },
    daysAgo: 6.2,
    comment: '能不能公布月考的年级排名？',
    declined: '按学校规定，考试排名不予公布，可以在学情分析中查看自己的等级。',
  },
  {
    from: { student: 1 },
    daysAgo: 8.4,
    comment: '我的名字在系统里写错了一个字。',
    solved: '已按学籍信息更正。',
  },
  { from: { student: 9 }, daysAgo: 11.3, comment: '英语朗读作业的录音时间太短，课文读不完。' },
  {
    from: { student: 5 },
    daysAgo: 15.1,
    comment: '物理周测的答题卡只显示了正面。',
    solved: '背面已重新扫描，成绩已更新。',
  },
  {
    from: { student: 2 },
    daysAgo: 19.2,
    comment: '希望作业截止前能有提醒。',
    solved: '已开启截止前两小时的提醒。',
  },
  {
    from: { student: 10 },
    daysAgo: 23.3,
    comment: '化学作业的题目图片不清楚。',
    solved: '已更换为清晰的图片。',
  },
  {
    from: { student: 3 },
    daysAgo: 30.2,
    comment: '换了手机号以后登录不上。',
    solved: '已请班主任重置密码。',
  },
  {
    from: { parent: [6, 1] },
    daysAgo: 0.9,
    comment: '两个孩子的周末作业都在周日晚上八点截止，家里只有一部手机可以拍照，希望能错开时间。',
  },
  {
    from: { parent: [8] },
    daysAgo: 9.1,
    comment: '希望能看到孩子每次考试的答题卡原图。',
    solved: '成绩发布后，可以在考试报告中查看原卷。',
  },
]

const hour = 3600_000
const day = 24 * hour

/** What the schools have been sent before the sandbox starts, the newest first. */
export function firstSuggestions(state: SandboxState): Omit<Suggestion, 'id'>[] {
  const suggestions = plans.map((plan, place) => {
    const { daysAgo, comment, solved, declined } = plan
    const sender = senderOf(state, plan, place)
    // Rounded because a fraction of a day need not come to whole milliseconds.
    const time = Math.round(Date.now() - daysAgo * day)
    // A declined suggestion counts as answered too: it gets a `handling` with the status
    // `UN_SOLVE`, while an open one has no `handling` at all. The answer is dated three hours
    // after the suggestion, so an answered plan must be older than that, or its answer would lie
    // in the future.
    const remarks = solved ?? declined
    const status = solved ? ('SOLVED' as const) : ('UN_SOLVE' as const)
    const by = state.account('manager')
    return {
      ...sender,
      comment,
      phoneNumber: sender.submitter.phoneNumber,
      time,
      handling: remarks ? { by, status, remarks, pictures: [], time: time + 3 * hour } : undefined,
    }
  })
  // `Suggestions` puts later ones in front and never sorts, so the order has to be right from
  // here.
  return suggestions.toSorted((one, other) => other.time - one.time)
}

type Sender = Pick<Suggestion, 'school' | 'submitter' | 'children' | 'pictures'>

function senderOf(state: SandboxState, { from, photos = [] }: Plan, place: number): Sender {
  if (typeof from === 'string') {
    const submitter = state.account(from)
    return { school: submitter.job.school, submitter, children: [], pictures: [] }
  }
  // A student is treated as a list of one class, so both kinds share the lookup. Classes that
  // don't exist, or have no student at this index, drop out; a parent keeps the remaining
  // children, and only an empty result throws.
  const children = ('student' in from ? [from.student] : from.parent).flatMap((at) => {
    const classorg = state.classorgs[at]
    const student = classorg?.students[place]
    return classorg && student ? [{ student, classorg }] : []
  })
  const [child] = children
  if (!child) throw new Error('A complaint of a class that the school does not have.')
  const { school } = child.classorg
  if ('parent' in from) return { school, submitter: parentOf(child, place), children, pictures: [] }
  const pictures = photos.map((lines, at) => photograph(state, child, lines, at + 1))
  return {
    school,
    submitter: { ...child.student, usertypeCode: 'STUDENT' },
    children: [],
    pictures,
  }
}

type Child = Suggestion['children'][number]

function parentOf({ student }: Child, place: number): Submitter {
  // The plan at index 17 gets the id 880017 and the phone number 12900880017.
  const id = 880_000 + place
  const phoneNumber = `12900${id}`
  return {
    id,
    username: `parent${id}`,
    name: `${student.name}妈妈`,
    usertypeCode: 'PARENT',
    phoneNumber,
  }
}

/**
 * The first string of a page becomes the prompt and the rest the answer, so a page of three
 * strings has two answer lines. The returned path is the key under which the photo was stored.
 */
function photograph(
  state: SandboxState,
  { student, classorg }: Child,
  [prompt = '', ...lines]: string[],
  number: number,
): string {
  const path = `SUGGESTION_AND_REPLY/IMAGE/${student.id}/${number}.jpg`
  state.storage.photos.set(path, {
    ...bookHeading(student, classorg, Date.now() - day),
    number: `${number}.`,
    prompt: [prompt],
    lines,
    degrees: 0,
    isBlurred: false,
  })
  return path
}
