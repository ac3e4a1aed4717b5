/** Why an answer can't be marked. The app offers another picture for 1 and a wider one for 2. */
const labels: Record<string, string> = {
  1: '答错位置',
  2: '图片不完整',
  3: '字迹无法辨认',
  4: '答题卡重复扫描',
  5: '其他',
  6: '疑似抄袭或套作',
}
const onlyInCompositions = '6'

export function problemLabels(questionTypeCode: string): { key: number; value: string }[] {
  return Object.entries(labels)
    .filter(([key]) => key !== onlyInCompositions || questionTypeCode.endsWith('COMPOSITION'))
    .map(([key, value]) => ({ key: Number(key), value }))
}

export function problemText(label: number): string {
  return labels[label] ?? ''
}
