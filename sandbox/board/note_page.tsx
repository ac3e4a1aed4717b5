/*
 * Mounts the note board with its tools and shows one scene of the trial at a time. Each scene
 * brings a controller of its own, so nothing here may hold on to one: the components take it from
 * the observed scene, and the handles on the window look it up at each use. Scene keys tie the
 * parts of the page to that change, as a new key mounts the board and its tools afresh. What the
 * board reports comes back through the trial and is shown beside the tools.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useLayoutEffect } from 'react'
import '../../src/kit/theme.css'
import { BrowserHost } from '../../src/host/browser/browser_host'
import { setHost } from '../../src/host/current_host'
import type { QorSNBPaperType } from '../../src/noteboard/paint/qor_snb_paper_painter'
import { QorStuNoteBoard } from '../../src/noteboard/qor_stu_note_board'
import type { QorStuNoteBoardController } from '../../src/noteboard/qor_stu_note_board_controller'
import type { QorSNBGesterType } from '../../src/noteboard/zoom/qor_snb_interactive_view'
import { imageModel, NoteTrial, red, scenes } from './note_trial'
import { Choice, Hands, openPicture, showTrialPage } from './trial_page'

/** What tests take the board by. */
export interface NoteWindow {
  trial: NoteTrial
  readonly note: QorStuNoteBoardController
}

setHost(new BrowserHost(document.documentElement))
const trial = new NoteTrial()
Object.assign(window, { trial })
// A getter, because the controller changes with the scene; a plain value would keep pointing to a
// disposed one.
Object.defineProperty(window, 'note', { get: () => trial.scene?.controller })

/**
 * The keys label the buttons; the values are what the controller calls the tools.
 */
const tools = {
  pen: 'pen',
  line: 'onceSharp',
  eraser: 'eraser',
  lasso: 'circle',
  image: 'image',
} as const
const papers = ['none', 'longPaddingLine', 'shortPaddingLine', 'longGridLine', 'shortGridLine']

const commands: Record<string, (note: QorStuNoteBoardController) => unknown> = {
  dashes: (note) => note.setSharpType('sharpDottedLine'),
  undo: (note) => note.revoke(),
  redo: (note) => note.resume(),
  insert: async (note) => {
    note.setPainterType('image')
    await note.addImageData(imageModel(await (await fetch('/board/sheets/2.jpg')).blob()))
  },
  // The list is copied before the clearing, so the strokes survive even if the board hands out the
  // very list that it empties.
  reload: (note) => {
    const strokes = [...note.getTracesData()]
    note.clearTraces()
    note.loadTraces(strokes)
  },
  clear: (note) => note.clearAll(),
  export: (note) => note.screenShot().then(openPicture),
}

/**
 * The key resets the selects with the scene. They keep their own value, and would otherwise go on
 * showing choices that the new controller has not been told of.
 */
const Tools = observer(function Tools() {
  const { scene } = trial
  return (
    <div className="board-page__tools">
      <Choice label="scene" values={scenes} choose={(name) => void trial.show(name)} />
      {scene && <SceneTools key={scene.key} note={scene.controller} />}
    </div>
  )
})

const SceneTools = observer(function SceneTools({ note }: { note: QorStuNoteBoardController }) {
  return (
    <>
      <Choice
        label="draws"
        values={['touch', 'stylus', 'panOnly']}
        choose={(type) => note.set({ gesterType: type as QorSNBGesterType })}
      />
      <Choice
        label="paper"
        values={papers}
        choose={(type) => note.set({ paperType: type as QorSNBPaperType })}
      />
      {Object.entries(tools).map(([name, tool]) => (
        <button
          key={name}
          type="button"
          aria-pressed={note.painterType === tool}
          onClick={() => note.setPainterType(tool)}
        >
          {name}
        </button>
      ))}
      {Object.entries(commands).map(([name, command]) => (
        <button key={name} type="button" onClick={() => void command(note)}>
          {name}
        </button>
      ))}
      <Hands />
      <Reports />
    </>
  )
})

/**
 * An observer of its own, so a change of zoom redraws this text and not the whole bar.
 */
const Reports = observer(function Reports() {
  return (
    <output style={{ width: 100 }}>
      {trial.hasContent ? 'filled' : 'empty'}, {Math.round(trial.zoom * 100)}%
    </output>
  )
})

/** Sheets begin as wide as the view, and may be made smaller. */
const Board = observer(function Board() {
  const { scene } = trial
  // Runs before the browser paints, and after the board below has been mounted, so a sheet is not
  // seen at its full size first. A scene 2480 wide in a window of 1240 starts at a scale of 0.5.
  useLayoutEffect(() => {
    const scale = innerWidth / (scene?.width ?? 1)
    if (scene?.hasSheets) scene.controller.restoreViewportState({ scale, dx: 0, dy: 0 })
  }, [scene])
  if (!scene) return null
  const { key, controller, width, height, hasSheets } = scene
  return (
    <QorStuNoteBoard
      key={key}
      {...{ controller, width, height }}
      lineColor={red}
      lineWidth={4}
      gesterType="touch"
      bgColor={0xfff2f3f5}
      maxScale={hasSheets ? 3 : 2}
      minScale={hasSheets ? 0.1 : 1}
      allowScaleBelowViewport={hasSheets}
    />
  )
})

const shown = () => (window as unknown as NoteWindow).note
showTrialPage(<Tools />, <Board />, {
  show: async (name) => {
    // Showing ends when the scene is set, which is before React has drawn it; the second wait
    // lasts until the new controller has a frame. The getter reads observed state, so `when` also
    // follows a change of scene.
    await trial.show(name)
    await when(() => shown().frame !== undefined)
  },
  setPen: (isDrawing) => shown().set({ gesterType: isDrawing ? 'touch' : 'panOnly' }),
  undo: () => shown().revoke(),
  viewer: () => shown().transformationController,
})
void trial.show(scenes[0] ?? '')
