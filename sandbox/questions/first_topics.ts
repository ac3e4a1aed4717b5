// What is there for the tests to find, by the beginning of the question or the group's name:
// - 老师，第12题…: its id is 9007199254740993. 分式方程我总是算错…: 45 replies of every kind.
// - 这周的错题订正…: asked by the teacher.
// - 数学思维小组: a free group. 增根讨论组: made from a question. 高一数学答疑群: 175 members.
// - 假期作业第1题…, 视频里…, 老师在吗… (by a muted pupil): on the holiday's 专题一 分式方程及其应用.
// - 昨天的打卡…, 移项为什么…: the time for answers is over.

import { IdSource } from '../exams/id_source'
import { schoolTime } from '../exams/school_time'
import { trialDocument } from '../files/trial_files'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { equation } from '../sheets/questions/math_questions'
import { answerOf } from '../sheets/sheet_page'
import { soundAddress } from '../storage/sounds'
import { clipAddress } from '../videos/clips'
import { answerTasksOf, hasBegun } from './answer_tasks'
import { exchanges, type Line, longTalk, pupil, teacher } from './first_talks'
import {
  type AttachedFile,
  type Entry,
  type Pupil,
  pupilsOf,
  type Subject,
  Topic,
  type TopicPlan,
} from './topic'

const minute = 60_000

/** The questions that the teachers find at the start. */
export class FirstTopics {
  /**
   * In the order of creation. Its length is the place of the next topic, from which `add` derives
   * the pupil and the age, so nothing may be taken out while the topics are being made.
   */
  readonly topics: Topic[] = []
  private readonly state: SandboxState
  /**
   * Numbers questions and replies alike. It comes from the caller, while the topics' own ids are
   * counted here.
   */
  private readonly entryIds: IdSource
  // the first is the smallest that a double can't hold
  private readonly ids = new IdSource(9007199254740992n)
  private readonly teacher: Account
  /**
   * Only those in grade J02; `pupil` deals them out in this order.
   */
  private readonly pupils: Pupil[]

  /**
   * The order matters. The fields come first, as `add` reads them. The first ordinary topic gets
   * the first id, 9007199254740993. The other tasks come last, because they skip homework that
   * already has a topic.
   */
  constructor(state: SandboxState, entryIds: IdSource) {
    this.state = state
    this.entryIds = entryIds
    this.teacher = state.account('teacher')
    this.pupils = pupilsOf(this.teacher).filter(({ classorg }) => classorg.gradeCode === 'J02')
    this.addOrdinary()
    this.addGroups()
    this.addHoliday()
    this.addAboutChoice()
    this.addLargeGroup()
    this.addOtherTasks()
  }

  private addOrdinary(): void {
    const about = this.examQuestion('12')
    this.add({ about }, [
      pupil('老师，第12题我的答案是对的，为什么扣了1分？', { photos: 1 }),
      teacher('解是对的，但是少了检验这一步。', { voice: 9 }),
      pupil('检验要怎么写才算完整？'),
    ])
    // The question and the 45 replies make 46 lines.
    this.add({ about }, [pupil('分式方程我总是算错，能帮我看看吗？'), ...longTalk])
    // It begins with a teacher's line, so the teacher is the author of the question, though the
    // topic still has a pupil.
    this.add({}, [
      teacher('这周的错题订正还有哪里不明白？'),
      pupil('等腰三角形那道，为什么 17 不对？', { voice: 6 }),
    ])
    // 23 that wait for an answer and then 22 with one: 45 topics.
    this.addExchanges({ about }, 23, 22)
  }

  private addAboutChoice(): void {
    this.add({ about: this.examQuestion('8') }, [
      pupil('第8题的图象怎么看？我在 A 和 C 之间犹豫。'),
    ])
  }

  private examQuestion(seqName: string): Subject {
    // Found by its title. The number of the question is passed on as it is, without a look at the
    // sheet.
    const { plan } = this.state.exams.titled('初二年级第一学期综合素养测评')
    return { resourceType: 'EXAM', paperId: plan.id, paperName: plan.sheet.title, seqName }
  }

  private addGroups(): void {
    const members = this.pupils.slice(0, 6)
    // The key has to be there with `undefined`: if it were left out, `add` would fill in the next
    // pupil.
    const free = this.add({ pupil: undefined }, [
      teacher('每周一道思考题，把你的思路发在这里，互相看看。', {
        drawing: ['点P在x轴上，△ABP的面积为6，', '求点P的坐标．'],
      }),
    ])
    free.group = { name: '数学思维小组', members }
    const made = this.add({ pupil: this.pupil(3) }, [
      pupil('增根到底是怎么产生的？我们几个都没想明白。', { photos: 2, voice: 11 }),
      teacher('问得好，我把有同样疑问的同学都请进来了。谁先说说？'),
      pupil('是不是去分母的时候，乘的式子可能是 0？'),
      pupil('我也觉得，两边乘 0 以后，原来不相等的也相等了。', {
        document: '分式方程错题整理.pdf',
      }),
      teacher('', { action: 'APPROVE' }),
    ])
    made.group = { name: '增根讨论组', members }
    // `add` has made pupil 3 the author of all the pupil's lines. Replies 1 and 2 are the two
    // guesses after the teacher's invitation; they go to pupils 0 and 1, so that several members
    // speak.
    for (const [at, reply] of made.replies.slice(1, 3).entries()) reply.author = this.pupil(at)
  }

  /** Of 210 students: the last class no longer fits in as a whole. */
  private addLargeGroup(): void {
    const leader = this.state.account('manyclasses')
    const topic = this.add({ teacher: leader, pupil: undefined }, [
      teacher('期末复习期间，函数部分的问题都发在这里，我每晚统一解答。'),
    ])
    // Taken from the leader's own pupils, as `this.pupils` belongs to another teacher.
    topic.group = { name: '高一数学答疑群', members: pupilsOf(leader).slice(0, 175) }
  }

  private addHoliday(): void {
    const open = this.holiday('专题一 分式方程及其应用')
    // The 31 replies end with the pupil's conclusion that x＝2 is an extraneous root, so the last
    // word is the pupil's. FINISH and the OPEN after it are both within them.
    this.add(open, [pupil('假期作业第1题我做不出来，老师能讲讲吗？'), ...longTalk.slice(0, 31)])
    this.add(open, [
      pupil('视频里第二种解法没听懂。', { voice: 12 }),
      teacher('先通分再去分母，其实和第一种是一样的。', { photos: 1 }),
      pupil('那考试的时候用哪一种比较好？'),
    ])
    this.add(open, [pupil('老师在吗在吗在吗')]).isMuted = true
    // 21 without an answer and 6 with one, all on the same homework.
    this.addExchanges(open, 21, 6)
    const closed = this.add(open, [
      pupil('第1题的答案是不是印错了？'),
      teacher('没有印错，你再检验一下。'),
      teacher('', { action: 'FINISH' }),
    ])
    // Set here explicitly, besides the FINISH line that the talk shows.
    closed.isOpen = false
    this.add(this.holiday('专题七 每日计算打卡'), [pupil('昨天的打卡忘记了，还能补吗？')])
    this.add(this.holiday('专题一 方程回顾'), [
      pupil('移项为什么要变号？'),
      teacher('移项其实是两边同时加上或减去同一项。'),
    ])
  }

  /** Every other task that has begun has a question in each state. */
  private addOtherTasks(): void {
    for (const homework of answerTasksOf(this.state, this.teacher).filter(hasBegun)) {
      // Compared by identity. It passes over the homework that `addHoliday` has used, which is why
      // this method must run after it.
      if (this.topics.some(({ plan }) => plan.homework === homework)) continue
      const plan = { homework }
      this.add(plan, [pupil('老师，这次的练习订正以后还要再交一次吗？')])
      this.add(plan, [pupil('最后一题有点难，可以给点提示吗？'), teacher('先看看课本上的例题。')])
      const finish = teacher('', { action: 'FINISH' })
      this.add(plan, [
        pupil('照片没拍清楚，可以重新交吗？'),
        teacher('可以。'),
        finish,
      ]).isOpen = false
    }
  }

  private holiday(name: string): Partial<TopicPlan> {
    // The name must match in full, and the first homework that has it is taken. The topic is
    // always about its question 1.
    const homework = this.state.homework.all.find((one) => one.name === name)
    if (!homework) throw new Error(`no homework ${name}`)
    const paper = { paperId: homework.id, paperName: name, seqName: '1' }
    return { homework, about: { ...paper, resourceType: 'HOMEWORK_HOLIDAY' } }
  }

  /**
   * The unanswered topics are made first and are therefore the newer ones. With 23 and 22, number
   * 24 takes exchange 24 % 8 = 0: the question has a photo, the answer a sound of 14 seconds but
   * no photo, and thanks follow, as 24 divides by 3, 2 and 4.
   */
  private addExchanges(plan: Partial<TopicPlan>, unanswered: number, answered: number): void {
    for (let at = 0; at < unanswered + answered; at++) {
      const [question = '', answer = ''] = exchanges[at % exchanges.length] ?? []
      const lines = [pupil(question, { photos: at % 3 === 0 ? 1 : 0 })]
      const files = { photos: at % 2, voice: at % 3 === 0 ? 14 : 0 }
      if (at >= unanswered) lines.push(teacher(answer, files))
      if (at >= unanswered && at % 4 === 0) lines.push(pupil('', { action: 'THANKS' }))
      this.add(plan, lines)
    }
  }

  /** Each topic has the next pupil, and is a little older than the one before. */
  private add(facts: Partial<TopicPlan>, lines: readonly Line[]): Topic {
    const place = this.topics.length
    // `facts` comes last, so it replaces the default teacher and pupil, also by `undefined`.
    const plan = { id: this.ids.next(), teacher: this.teacher, pupil: this.pupil(place), ...facts }
    const [question, ...replies] = lines.map((line, at): Entry => {
      const later = lines.length - at
      // In minutes before now: 37 for each earlier topic, 2 for each line from here to the end,
      // and a break of 95 after every eight lines. In the long talk, at place 1 with 46 lines, the
      // question is 37 + 92 + 5 * 95 = 604 minutes old and the last reply 37 + 2 = 39. Later lines
      // are thus always newer.
      const time = Date.now() - (place * 37 + later * 2 + Math.floor(later / 8) * 95) * minute
      // Without a pupil in the plan, a pupil's line falls to the teacher.
      const author = (line.by === 'pupil' && plan.pupil) || plan.teacher
      // Made before the files, which take their names from its id, and photos also their student
      // and date.
      const entry = { id: this.entryIds.next(), author, time, modifyTime: time }
      return { ...line, ...entry, files: this.files(line, entry) }
    })
    if (!question) throw new Error('a topic needs a question')
    // The question belongs to the topic from the start; the replies follow one by one, oldest
    // first.
    const topic = new Topic(plan, question)
    for (const reply of replies) topic.add(reply)
    this.topics.push(topic)
    return topic
  }

  private pupil(place: number): Pupil {
    // Starts again from the first when the pupils run out: with 90 of them, place 95 is number 5.
    // An empty list finds nobody and throws.
    const found = this.pupils[place % this.pupils.length]
    if (!found) throw new Error('the teacher has no pupils')
    return found
  }

  private files(
    { photos = 0, drawing, voice, video, document }: Line,
    entry: Entry,
  ): AttachedFile[] {
    const { storage } = this.state
    const name = String(entry.id)
    const files = Array.from({ length: photos }, (_, at) => this.photo(entry, at))
    // Its number follows the last photo's, so the names can't clash: after two photos the drawing
    // is number 3.
    if (drawing) files.push(this.photo(entry, photos, drawing))
    if (voice) {
      // A function, because the origin is known only when somebody asks for the file.
      const address = (origin: string) => soundAddress(storage, origin, name, voice)
      files.push({ type: 'AUDIO', name, totalSec: voice, address })
    }
    if (video) {
      const address = (origin: string) => clipAddress(storage, origin, 'fractions')
      files.push({ type: 'VIDEO', name, totalSec: 0, address })
    }
    if (document) {
      // The same document for every line; only the name shown comes from the line.
      const address = (origin: string) => storage.address(origin, trialDocument)
      files.push({ type: 'PDF', name: document, totalSec: 0, address })
    }
    return files
  }

  private photo(
    { id, author, time }: Entry,
    at: number,
    drawing?: readonly string[],
  ): AttachedFile {
    const { storage } = this.state
    // Photos count from 1 within their entry. The name also seeds the written answer below, so
    // each photo has a seed of its own.
    const name = `${id}-${at + 1}`
    // A drawing has no background, and a JPEG can't hold transparency.
    const path = `questions/${name}.${drawing ? 'png' : 'jpg'}`
    // Stores a description of the picture, not the picture itself. It must lie under the same path
    // that `address` uses below. The date keeps month and day only: a time that begins with
    // 2031-03-05 gives 03.05.
    storage.photos.set(path, {
      student: { id: String(author.id), name: author.name },
      classorg: '初二',
      date: schoolTime(time).slice(5, 10).replace('-', '.'),
      number: '1.',
      prompt: equation.prompt,
      lines: drawing ?? answerOf(equation, name).lines,
      shape: drawing && 'drawing',
      degrees: 0,
      isBlurred: false,
    })
    return { type: 'IMAGE', name, totalSec: 0, address: (origin) => storage.address(origin, path) }
  }
}
