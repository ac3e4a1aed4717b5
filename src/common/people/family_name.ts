/** Those of two characters. */
const compoundNames = new Set(
  (
    '欧阳 司马 上官 诸葛 夏侯 东方 皇甫 尉迟 公孙 慕容 令狐 宇文 长孙 司徒 司空 端木 南宫 轩辕 钟离 闻人 ' +
    '赫连 澹台 公冶 宗政 濮阳 淳于 太叔 申屠 仲孙 鲜于 闾丘 亓官 呼延 东郭 独孤 拓跋 完颜 纳兰 左丘 万俟 ' +
    '百里 第五 羊舌 梁丘 西门 南门 歐陽 司馬 諸葛 東方 尉遲 長孫'
  ).split(' '),
)

/** What a portrait shows of a name: the family name, or of a foreign one its first letter. */
export function familyNameOf(name: string): string {
  // a note such as （转学） may stand before it
  const [first = '', second = ''] =
    lettersOf(name.replace(/[（(].*?[)）]/g, '')) ?? lettersOf(name) ?? []
  return compoundNames.has(first + second) ? first + second : first.toUpperCase()
}

/** Some characters of rare names are two units long. */
function lettersOf(text: string): string[] | null {
  return text.match(/[\p{L}\p{N}]/gu)
}
