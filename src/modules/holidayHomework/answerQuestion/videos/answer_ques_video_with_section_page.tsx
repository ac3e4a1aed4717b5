/*
 * Shows the answer videos of a task under their sections and questions, with a bar of chips above
 * that scrolls to a question. The page state loads the tree and does the playing and navigating;
 * the components here only draw it and pass taps on. Scrolling works on the rendered elements, so
 * the markup of the list and `scrollToIndex` have to change together. With `editing` on, a
 * question's cells give way to a list that can be reordered.
 */
import { observer } from 'mobx-react-lite'
import { lazy, Suspense, useRef } from 'react'
import { QorLoaded } from '../../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps } from '../../../../kit/navigation/qor_routes'
import {
  AnswerQuesVideoWithSectionPageState,
  type QuesNavItem,
} from './answer_ques_video_with_section_page_state'
import { AnswerVideoTask } from './answer_video_task'
import { QuesNavBar } from './ques_nav_bar'
import { isGuideSection, type QuestionModel } from './section_model'
import { StartedNotice } from './started_notice'
import { VideoCell, VideoCells } from './video_cell'
import './answer_ques_video_with_section_page.css'

/**
 * Loaded when a question is first drawn for editing, so the drag and drop code costs nothing while
 * `editing` is off. `lazy` needs a default export, hence the renaming.
 */
const ReorderableVideoList = lazy(async () => ({
  default: (await import('./reorderable_video_list')).ReorderableVideoList,
}))

interface Props extends PageProps<'/AnswerQuesVideoWithSectionPage'> {
  /** The switch for reordering, renaming, deleting and replacing videos. The app leaves it off. */
  editing?: boolean
}

/** The answer videos of a task, question by question. */
export const AnswerQuesVideoWithSectionPage = observer(function AnswerQuesVideoWithSectionPage({
  args,
  editing = false,
}: Props) {
  const state = useScreenState(
    () => new AnswerQuesVideoWithSectionPageState(new AnswerVideoTask(args)),
  )
  // Both the scroll container and the parent whose children `scrollToIndex` counts.
  const list = useRef<HTMLDivElement>(null)
  return (
    <QorSafeStack title={state.task.name}>
      <div className="answer-videos">
        <QuesNavBar state={state} onChosen={(item) => scrollToIndex(list.current, item)} />
        <StartedNotice playStartDt={state.detail.value?.playStartDt} />
        <div ref={list} className="answer-videos__list">
          <QorLoaded
            load={state.detail}
            loading={null}
            isEmpty={({ sections }) => sections.length === 0}
          >
            {({ sections }) =>
              sections.map((section, at) => (
                <section
                  key={at}
                  className={isGuideSection(section) ? 'answer-videos__guide' : undefined}
                >
                  <h2>{section.name || section.seq}</h2>
                  {section.questionModel.map((question, place) => (
                    <div key={place} className="answer-videos__question">
                      {!isGuideSection(section) && (
                        <QuestionRow state={state} question={question} />
                      )}
                      <VideoList state={state} question={question} editing={editing} />
                    </div>
                  ))}
                </section>
              ))
            }
          </QorLoaded>
        </div>
      </div>
    </QorSafeStack>
  )
})

/** The first question of a section brings the section's title along. */
function scrollToIndex(list: HTMLElement | null, { sectionIndex, questionIndex }: QuesNavItem) {
  // Counts elements, so the sections must stay the direct children of the list, in the order of
  // `state.sections`.
  const section = list?.children[sectionIndex]
  // Child 0 of a section is its heading and question 0 is child 1, so question 1 is found at child
  // 2. A wrapper or a second heading in the section would shift this.
  const target = questionIndex === 0 ? section : section?.children[questionIndex + 1]
  // `offsetTop` counts from the nearest positioned ancestor, so the place it scrolls to depends on
  // how the list is positioned. An index without an element does nothing.
  if (target instanceof HTMLElement) list?.scrollTo({ top: target.offsetTop, behavior: 'smooth' })
}

interface QuestionProps {
  state: AnswerQuesVideoWithSectionPageState
  question: QuestionModel
}

const QuestionRow = observer(function QuestionRow({ state, question }: QuestionProps) {
  return (
    <header>
      <h3>{question.name}</h3>
      {question.showOutwardBound && (
        <ZVInkWell callBack={() => state.showTraining(question)}>拓展训练</ZVInkWell>
      )}
      <ZVInkWell callBack={() => state.showQuestion(question)}>原题</ZVInkWell>
    </header>
  )
})

/**
 * Chooses between plain and editable cells. A borrowed question stays plain even while editing,
 * and its cells hide their footer.
 */
const VideoList = observer(function VideoList(props: QuestionProps & { editing: boolean }) {
  const { state, question, editing } = props
  if (question.videos.length === 0) return null
  const isBorrowed = state.isBorrowed(question)
  // The editor saves into this task, whereas borrowed videos belong to the plan they came from.
  if (editing && !isBorrowed) {
    return (
      <Suspense>
        <ReorderableVideoList state={state} question={question} />
      </Suspense>
    )
  }
  return (
    <VideoCells>
      {question.videos.map((video, at) => (
        <VideoCell
          key={at}
          model={video}
          hideFooter={isBorrowed}
          onPlay={() => state.playVideo(question, video)}
        />
      ))}
    </VideoCells>
  )
})
