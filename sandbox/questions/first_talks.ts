/*
 * Holds the words of the first conversations, as data without ids, times or names. `FirstTopics`
 * takes the first line of a list as the question and the rest as replies, and adds what is
 * missing. The long talk has replies only, so a question must be put before it, and one topic uses
 * just its beginning. The short exchanges are repeated in turn to fill long lists.
 */
import type { Message } from './topic'

/** What somebody writes. `voice` is in seconds. */
export interface Line extends Pick<Message, 'text' | 'action'> {
  /**
   * A side, not a person: the topic decides who the pupil is. In a topic without one, the teacher
   * becomes the author of these lines too.
   */
  by: 'pupil' | 'teacher'
  photos?: number
  /** Written below a figure that has no background. */
  drawing?: readonly string[]
  /**
   * The number becomes the length of the sound file. 0 gives no file, just as a missing value
   * does.
   */
  voice?: number
  /**
   * The flag doesn't choose a film: all such lines get the same clip.
   */
  video?: boolean
  /** The name of a PDF file. */
  document?: string
}

/**
 * Leaves out what the two helpers set themselves, so that `more` can't replace the side or the
 * words.
 */
type More = Omit<Line, 'by' | 'text'>
export const pupil = (text: string, more: More = {}): Line => ({ by: 'pupil', text, ...more })
export const teacher = (text: string, more: More = {}): Line => ({ by: 'teacher', text, ...more })

/** A long evening over fractional equations: 45 replies. */
export const longTalk: Line[] = [
  teacher('先把你的过程拍给我看看。'),
  pupil('这是我写的，算了三遍都不一样', { photos: 3 }),
  teacher('第一步找的最简公分母是什么？'),
  pupil('(x－1)(x＋2)'),
  teacher('对。两边同乘以后，左边剩下什么？'),
  pupil('2(x＋2)'),
  teacher('右边呢？'),
  pupil('3x－1'),
  teacher('问题就在这里：3 要乘整个 (x－1)，括号不能丢。', { voice: 18 }),
  pupil('哦，是 3x－3'),
  teacher('', { action: 'APPROVE' }),
  pupil('那移项以后是 2x－3x＝－3＋4 吗？'),
  teacher('移项要变号，4 移到右边是多少？'),
  pupil('－4，所以 x＝7'),
  teacher('x＝5', { action: 'ROLLBACK' }),
  teacher('对，x＝7。还差最后一步，想一想是什么。'),
  pupil('写答？'),
  teacher('是检验。分式方程一定要检验。'),
  pupil('', { voice: 7 }),
  teacher('因为两边同乘的式子可能等于 0，这样就会多出原方程没有的根。我录了一小段。', {
    video: true,
  }),
  pupil('看完了，多出来的就叫增根吧'),
  teacher('是的。把解代入最简公分母，不为 0 才是原方程的解。'),
  pupil('', { action: 'UNDERSTAND' }),
  teacher('', { action: 'FINISH' }),
  teacher('', { action: 'OPEN' }),
  teacher('今天的练习里你又漏了检验，再做一道：1/(x－2)＝(x－1)/(x－2)－3。'),
  pupil('我算出来 x＝2', { photos: 1 }),
  teacher('检验了吗？'),
  pupil('代进去分母是 0……'),
  teacher('所以结论怎么写？'),
  pupil('x＝2 是增根，原方程无解'),
  teacher('', { action: 'FLOWER' }),
  pupil('老师，无解和有增根是一回事吗？'),
  teacher('不完全是。无解有两种情况：\n① 整式方程的解都是增根；\n② 整式方程本身就无解。'),
  pupil('第二种能举个例子吗'),
  teacher('比如化简后得到 0·x＝5，x 取什么都不成立。', { voice: 26 }),
  pupil('那含参数 m 的题就要分两种情况讨论了'),
  teacher('正是这样，考试最容易漏掉第二种。'),
  pupil('我把两种都写了，您看看', { photos: 2 }),
  teacher('思路都对，第二种里把系数为 0 的条件写清楚。'),
  pupil('改好了', { photos: 1, voice: 5 }),
  teacher('很好，把这道题整理到错题本上。'),
  pupil('', { action: 'THANKS' }),
  teacher('明天课前我再抽你讲一遍。'),
  pupil('好的。应用题里的分式方程也要检验吗？'),
]

/** What pupils ask, and what they are told. */
export const exchanges: [question: string, answer: string][] = [
  ['去分母的时候，常数项也要乘最简公分母吗？', '要的，方程两边的每一项都要乘。'],
  ['我算出来和答案差一个负号，不知道错在哪一步。', '分数线有括号的作用，去分母后分子要加括号。'],
  ['分母是 1－x 和 x－1，公分母应该怎么取？', '它们互为相反数，先提出负号，再取 x－1。'],
  ['检验是代入原方程，还是代入最简公分母？', '都可以，代入最简公分母更快。'],
  ['这道题可以直接交叉相乘吗？', '两边各只有一个分式时可以，最后同样要检验。'],
  ['为什么这里不能两边同时约掉 x？', '因为 x 可能等于 0，约掉会丢根。'],
  ['分母要先因式分解吗？我没看出来怎么分。', '先用平方差公式分解，公分母就清楚了。'],
  ['工程问题里为什么把总量设成 1？', '总量没有给出时设为 1，效率就是时间的倒数。'],
]
