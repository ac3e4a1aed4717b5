/*
 * Shows the videos of one question as cells that can be dragged into a new order, with links to
 * rename, upload again and delete. The drag library works with video ids; at the end of a drag
 * these are turned into places and handed to the editor, which changes the observable list and so
 * redraws the cells. Which links a cell gets depends on the video and on where it stands.
 */
import { closestCenter, DndContext, MouseSensor, TouchSensor, useSensor } from '@dnd-kit/core'
import { SortableContext, useSortable } from '@dnd-kit/sortable'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { ZVInkWell } from '../../../../kit/buttons/zv_ink_well'
import type { VideoModel } from '../../../ask/model/video_model'
import type { AnswerQuesVideoWithSectionPageState } from './answer_ques_video_with_section_page_state'
import type { QuestionModel } from './section_model'
import { VideoCell, VideoCells } from './video_cell'
import { getRenameUploadVisible, getReUploadVisible } from './video_links'
import './reorderable_video_list.css'

interface ListProps {
  state: AnswerQuesVideoWithSectionPageState
  question: QuestionModel
}

/** A finger that moves at once scrolls the page. */
const afterResting = { activationConstraint: { delay: 500, tolerance: 10 } }
/**
 * A mouse has to travel 8 pixels before a drag begins, so a plain click still reaches the cell and
 * its links.
 */
const afterMoving = { activationConstraint: { distance: 8 } }
const nothingToSay = { screenReaderInstructions: { draggable: '' } }

/** The videos of a question, open to editing. */
export const ReorderableVideoList = observer(function ReorderableVideoList(props: ListProps) {
  const { state, question } = props
  const sensors = [useSensor(TouchSensor, afterResting), useSensor(MouseSensor, afterMoving)]
  // Must follow the order in which the cells are drawn, since both the sorting and `placeOf` rely
  // on it.
  const ids = question.videos.map(({ videoId }) => videoId)
  const placeOf = ({ id }: { id: string | number }) => ids.indexOf(String(id))
  return (
    <DndContext
      sensors={sensors}
      accessibility={nothingToSay}
      collisionDetection={closestCenter}
      onDragEnd={({ active, over }) => {
        // `over` is null if the drag ends on no target. A cell dropped on itself gives equal
        // places, which `reorder` ignores.
        if (over) void state.editor.reorder(question, placeOf(active), placeOf(over))
      }}
    >
      <SortableContext items={ids}>
        <VideoCells>
          {question.videos.map((video) => (
            <Movable key={video.videoId} id={video.videoId}>
              <EditableCell {...props} video={video} />
            </Movable>
          ))}
        </VideoCells>
      </SortableContext>
    </DndContext>
  )
})

function Movable({ id, children }: { id: string; children: ReactNode }) {
  // Only the shift of `transform` is used below, not its scale, so cells keep their size while
  // they move.
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id })
  return (
    <div
      ref={setNodeRef}
      className={isDragging ? 'reorderable-video-list__dragged' : undefined}
      style={{
        transform: transform ? `translate(${transform.x}px, ${transform.y}px)` : '',
        transition,
      }}
      onTouchStart={(event) => listeners?.['onTouchStart']?.(event)}
      // a button claims the mouse on its way back up
      onMouseDownCapture={(event) => listeners?.['onMouseDown']?.(event)}
    >
      {children}
    </div>
  )
}

const link = (text: string, act: () => unknown) => <ZVInkWell callBack={act}>{text}</ZVInkWell>

const EditableCell = observer(function EditableCell(props: ListProps & { video: VideoModel }) {
  const { state, question, video } = props
  const { task, editor, detail } = state
  // False until the detail has loaded.
  const quote = detail.value?.quote === true
  const place = { isPlan: task.isPlan, quote, isGuide: question.isGuide }
  // Decides on both renaming and deleting; uploading again has a rule of its own.
  const isOwn = getRenameUploadVisible(video, place)
  return (
    <VideoCell model={video} hideFooter={false} onPlay={() => state.playVideo(question, video)}>
      {isOwn && link('重命名', () => editor.renameVideoModel(question, video))}
      {getReUploadVisible(video, place) &&
        link('重传', () => editor.reUploadViewModel(question, video))}
      {isOwn && link('删除', () => editor.deleteVideoModel(question, video))}
    </VideoCell>
  )
})
