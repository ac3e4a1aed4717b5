import type { ComponentProps } from 'react'
import { ZVChoiceAlert } from '../../kit/alerts/zv_choice_alert'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import type { ExamPaperModel } from './exam_paper_model'

/** Asks by which scale the level scores are to be analysed. */
export function showAnalyseTypeSelectorAlert(
  title: string,
  analysis: string,
  onSelected: (scale: 'school' | 'union') => void,
): void {
  showChooser({
    title,
    prompt: `请选择${analysis}类型：`,
    choices: [
      {
        text: '校内赋分分析',
        note: '以本校校内赋分配置为标准的成绩分析',
        callBack: () => onSelected('school'),
      },
      {
        text: '联考赋分分析',
        note: '以联考赋分配置为标准的成绩分析',
        callBack: () => onSelected('union'),
      },
    ],
  })
}

/** Asks for one of an exam's subjects. */
export function showExamPaperSelectorAlert(
  title: string,
  subTitle: string,
  papers: readonly ExamPaperModel[],
  onSelected: (paper: ExamPaperModel) => void,
): void {
  const choices = papers.map((paper) => ({
    text: paper.courseName,
    callBack: () => onSelected(paper),
  }))
  showChooser({ title, subTitle, prompt: '请选择科目：', choices })
}

type Chooser = Omit<ComponentProps<typeof ZVChoiceAlert>, 'onClick'>

/** Any tap closes it, also one beside the rows. */
function showChooser(chooser: Chooser): void {
  const alert = ZVDialog.show(() => <ZVChoiceAlert {...chooser} onClick={() => alert.close()} />, {
    barrierDismissible: true,
  })
}
