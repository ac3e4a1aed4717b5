/*
 * Shows the original questions of a group in a sheet at the right edge, with chips to move between
 * them. A tap on a chip goes to the panel's state, which loads that question; the observer then
 * redraws the pressed chip and the text from the same load. A question whose content is an empty
 * string is replaced by the empty view.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorLatextWebview } from '../../../common/question/qor_latext_webview'
import type { QorId } from '../../../json/qor_json'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { onEnd } from '../../../kit/life/lifetime'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { groupName } from '../models/classwork_question_section'
import {
  type PreviewQuestion,
  type PreviewQuestionItem,
  PreviewQuestionPanelState,
} from './preview_question_panel_state'
import './preview_question_panel.css'

interface PreviewQuestionPanelProps {
  classworkId: QorId
  /**
   * The order is that of the chips, and the first item is the one loaded when the panel opens.
   */
  items: readonly PreviewQuestionItem[]
  /** The questions are blanks in one text, which the first of them shows. */
  hideChips: boolean
}

/** Slides the panel in from the right. It goes with the signal at the latest. */
export function showPreviewQuestionPanel(props: PreviewQuestionPanelProps, signal: AbortSignal) {
  const build = () => <PreviewQuestionPanel {...props} />
  const panel = ZVSheet.sheet(build, { side: 'right', enableDrag: false })
  onEnd(signal, () => panel.close())
}

/**
 * Chips need at least two items and hideChips unset; otherwise the panel stays on the first
 * question, as nothing else here calls select. A chip is pressed when its item is the very object
 * the load was last started with, so an equal copy would not light up.
 */
const PreviewQuestionPanel = observer(function PreviewQuestionPanel(
  props: PreviewQuestionPanelProps,
) {
  const { classworkId, items, hideChips } = props
  const state = useScreenState(() => new PreviewQuestionPanelState(classworkId, items))
  const title = (
    <>
      原题
      <small>
        （题号：<span>{groupName(items)}</span>）
      </small>
    </>
  )
  return (
    <div className="preview-question-panel">
      <ZVCommonSheet title={title} height="100%">
        {!hideChips && items.length > 1 && (
          <div className="preview-question-panel__chips">
            {items.map((item) => (
              <ZVInkWell
                key={item.totalSeq}
                pressed={item === state.question.query}
                callBack={() => state.select(item)}
                clickGap={0}
                className="preview-question-panel__chip"
              >
                {item.name}
              </ZVInkWell>
            ))}
          </div>
        )}
        <ZVPopupList className="preview-question-panel__question">
          <QorLoaded
            load={state.question}
            isEmpty={({ content }) => content === ''}
            empty={<QorEmptyView tip="暂无题目" />}
          >
            {(question) => <Question {...question} />}
          </QorLoaded>
        </ZVPopupList>
      </ZVCommonSheet>
    </div>
  )
})

/**
 * A section name or an answer that is an empty string is left out together with its heading, so no
 * bare "参考答案" remains. The content needs no such check, since the panel has already turned an
 * empty one into the empty view.
 */
function Question({ sectionName, content, answer }: PreviewQuestion) {
  return (
    <>
      {sectionName && <h3>{sectionName}</h3>}
      <QorLatextWebview html={content} />
      {answer && (
        <section className="preview-question-panel__answer">
          <h3>参考答案</h3>
          <QorLatextWebview html={answer} title="参考答案" />
        </section>
      )}
    </>
  )
}
