/** What students read aloud. */
export interface Article {
  name: string
  /**
   * Its length also sets how long a made-up recording lasts, at about five characters a second.
   */
  content: string
}

const nineChapters: Article[] = [
  {
    name: '《九章算术》简介',
    content:
      '《九章算术》是中国古代最重要的数学著作之一，大约成书于公元一世纪。全书收有二百四十六个与生产、生活有关的问题，分为方田、粟米、衰分、少广、商功、均输、盈不足、方程、勾股九章。每个问题都有问、有答、有术，“术”就是解题的方法。书中系统地叙述了分数的运算，还给出了正负数的加减法则。魏晋时期的刘徽为它作注，说明了这些方法的道理。',
  },
  {
    name: '引葭赴岸',
    content:
      '今有池方一丈，葭生其中央，出水一尺。引葭赴岸，适与岸齐。问水深、葭长各几何？\n答曰：水深一丈二尺，葭长一丈三尺。\n术曰：半池方自乘，以出水一尺自乘，减之，余，倍出水除之，即得水深。加出水数，得葭长。',
  },
]

const zuChongzhi: Article[] = [
  {
    name: '祖冲之与圆周率',
    content:
      '祖冲之是南北朝时期的数学家和天文学家。他从小喜欢钻研，对前人的结论总要亲自验算。那时没有算盘，他就用一根根算筹，在地上摆了又摆，算了又算，终于求出圆周率在3.1415926和3.1415927之间。这个纪录保持了将近一千年。他还编制了《大明历》，其中一年的长度与今天测得的只差五十秒左右。',
  },
]

/** Those of a holiday topic are shorter. */
export function articlesOf({ holidayTask }: { holidayTask: unknown }): readonly Article[] {
  // The record and the recordings both take their articles from here and are matched by index, so
  // the order has to be the same for both.
  return holidayTask ? zuChongzhi : nineChapters
}
