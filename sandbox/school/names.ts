/**
 * Builds names from a number without any randomness, so the same number gives the same name at
 * every start. Students and teachers share the surnames but have their own lists of given names.
 */
const surnames =
  '王李张刘陈杨黄赵周吴徐孙马朱胡郭何林罗高郑梁谢宋唐许韩冯邓曹彭曾肖田董袁潘蒋蔡余杜叶程苏魏吕丁任沈姚卢姜崔钟谭陆汪范金石'
const youngNames = (
  '子轩 雨桐 浩然 欣怡 宇航 梓涵 俊熙 诗涵 一诺 思远 佳宁 嘉豪 语嫣 天佑 若曦 明哲 可馨 博文 静怡 子墨 ' +
  '晓彤 宇辰 梦瑶 泽宇 婉清 皓轩 雅琪 致远 心悦 铭泽 芷若 睿哲 依诺 景行 乐瑶 承泽 书瑶 奕辰 妙涵 嘉懿 ' +
  '文博 锦程 清妍 志强 晨曦 慧敏 俊杰 雪晴 家乐 安琪 鹏飞 秋月 立诚 思琪 振宇 小满 凯文 紫萱 昊天 若琳 亦凡'
).split(' ')

const grownNames = (
  '建平 丽娟 志刚 秀芳 国栋 慧敏 永强 晓燕 文斌 雅芬 海涛 春梅 立新 红梅 伟东 淑贞 振华 美玲 明辉 玉兰 ' +
  '少华 雪梅 卫民 婷婷 启明 佩文 长江 素云 学军 爱华 世杰 桂英 德明 月琴 宏伟 巧玲 庆丰 惠君 正阳'
).split(' ')

/** The n-th of a long row of names; they repeat only after thousands. */
export function studentName(n: number): string {
  return name(n, youngNames)
}

export function teacherName(n: number): string {
  return name(n, grownNames)
}

/**
 * The step of 7 shares no factor with the 60 surnames, so 60 numbers in a row use each surname
 * once. Number 9 takes surname 63 % 60 = 3 and given name 9: 刘思远.
 */
function name(n: number, givenNames: string[]): string {
  const round = Math.floor(n / surnames.length)
  return (
    surnames.charAt((n * 7) % surnames.length) + (givenNames[(n + round) % givenNames.length] ?? '')
  )
}
