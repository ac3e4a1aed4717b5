import { RowArrow } from '../../common/icons/arrows'
import { ZVAlertBox } from '../../kit/alerts/zv_alert_box'
import { ZVDialog } from '../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import type { ExamPaperModel } from './exam_paper_model'
import './analyse_choosers.css'

/** Asks by which scale the level scores are to be analysed. */
export function showAnalyseTypeSelectorAlert(
  title: string,
  analysis: string,
  onSelected: (scale: 'school' | 'union') => void,
): void {
  showChooser({
    title,
    prompt: `请选择${analysis}类型：`,
    rows: [
      {
        text: '校内赋分分析',
        note: '以本校校内赋分配置为标准的成绩分析',
        choose: () => onSelected('school'),
      },
      {
        text: '联考赋分分析',
        note: '以联考赋分配置为标准的成绩分析',
        choose: () => onSelected('union'),
      },
    ],
  })
}

/** Asks for one of an exam's subjects. */
export function showExamPaperSelectorAlert(
  title: string,
  subtitle: string,
  papers: readonly ExamPaperModel[],
  onSelected: (paper: ExamPaperModel) => void,
): void {
  const rows = papers.map((paper) => ({ text: paper.courseName, choose: () => onSelected(paper) }))
  showChooser({ title, subtitle, prompt: '请选择科目：', rows })
}

interface ChooserProps {
  title: string
  subtitle?: string
  prompt: string
  rows: { text: string; note?: string; choose: () => void }[]
}

function showChooser(props: ChooserProps): void {
  ZVDialog.show(() => <Chooser {...props} />, { barrierDismissible: true })
}

/** Any tap closes it, also one on a row. */
function Chooser({ title, subtitle, prompt, rows }: ChooserProps) {
  const layer = useLayer()
  const pick = (choose: () => void) => {
    if (!layer.isLive) return
    layer.close()
    choose()
  }
  return (
    <ZVAlertBox title={title} className="analyse-chooser" onClick={() => layer.close()}>
      {subtitle && <p className="analyse-chooser__subtitle">{subtitle}</p>}
      <p>{prompt}</p>
      {rows.map(({ text, note, choose }, index) => (
        <ZVInkWell key={index} callBack={() => pick(choose)} className="analyse-chooser__row">
          <span className="analyse-chooser__text">
            {text}
            {note && <small>{note}</small>}
          </span>
          <RowArrow />
        </ZVInkWell>
      ))}
    </ZVAlertBox>
  )
}
