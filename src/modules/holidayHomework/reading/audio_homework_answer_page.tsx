/*
 * The page on which a student records the articles one by one. The page state holds the current
 * index and decides whether moving, leaving or submitting is allowed; the components here ask it
 * and draw the result. The frame waits for the homework, then `Answer` shows one article with its
 * microphone and the buttons that lead on.
 */
import { observer } from 'mobx-react-lite'
import { AHButtons } from '../../../audio_homework/ah_buttons'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import type { AHArticle } from './ah_article'
import { AHQuestionPicker } from './ah_question_picker'
import { AHReadingFrame } from './ah_reading_frame'
import { AHRecordView } from './ah_record_view'
import { AudioHomeworkAnswerPageState } from './audio_homework_answer_page_state'
import './audio_homework_answer_page.css'

export const AudioHomeworkAnswerPage = observer(function AudioHomeworkAnswerPage({
  args,
}: PageProps<'/AudioHomeworkAnswerPage'>) {
  const layer = useLayer()
  const state = useScreenState(() => new AudioHomeworkAnswerPageState(args))
  // Asks before the sheet opens, so that a running recording refuses at once with a toast.
  // `changeQuestion` asks again when the choice is made.
  const pick = () => {
    const { model, index } = state
    if (!model || !state.mayChangeQuestion()) return
    ZVSheet.sheet(() => (
      <AHQuestionPicker
        infoModel={model}
        currentIndex={index}
        selectCallback={(at) => state.changeQuestion(at)}
      />
    ))
  }
  // Going back closes the layer only if `mayLeave` agrees; during a recording it shows a toast and
  // the page stays.
  return (
    <AHReadingFrame
      title={state.title}
      reading={state.reading}
      navBackClick={() => state.mayLeave() && layer.close()}
      pickerBtnClick={pick}
    >
      {({ articles }) => <Answer state={state} count={articles.length} />}
    </AHReadingFrame>
  )
})

/**
 * An observer of its own, because it reads the current article and index itself. A change of
 * article then renders this part without the frame around it.
 */
const Answer = observer(function Answer(props: {
  state: AudioHomeworkAnswerPageState
  count: number
}) {
  const { state, count } = props
  const { article, index } = state
  // A homework without articles loads well but has none at index 0.
  if (!article) return <QorEmptyView />
  // With three articles, index 2 is the last, and its button submits in place of moving on.
  const isLast = index === count - 1
  // The key gives each article a fresh content view, so that no state of the former, such as a
  // scroll position, carries over.
  return (
    <>
      <AHContentView key={index} article={article} position={index + 1} count={count} />
      <AHRecordView
        question={article}
        state={state.recordView}
        onTap={() => void state.tapMicrophone()}
      />
      <AHButtons
        title={isLast ? '提交作业' : '下一题'}
        callBack={() => (isLast ? void state.submit() : state.changeQuestion(index + 1))}
        clickGap={300}
        onPrevious={index > 0 ? () => state.changeQuestion(index - 1) : undefined}
      />
    </>
  )
})

/**
 * `position` counts from 1. A single article shows its title without "（1/1）".
 */
function AHContentView(props: { article: AHArticle; position: number; count: number }) {
  const { article, position, count } = props
  return (
    <article className="ah-content-view">
      <h2>
        <b>{article.title}</b>
        {count > 1 && (
          <>
            （{position}/<small>{count}</small>）
          </>
        )}
      </h2>
      <p>{article.question.content || '此文章暂无内容'}</p>
    </article>
  )
}
