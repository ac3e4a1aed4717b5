/*
 * Registers the two board pages and the picture page that both lead to. `Own` states the arguments
 * and results by path, and the tables below are typed by it, so a new path starts there. Pages and
 * readers are imported on demand.
 */
import type { HostRoutes, NextOf, Pages, Route } from '../../../kit/navigation/qor_routes'
import type { StuNoteBoardArguments, TchRecordBoardArguments } from './board_arguments'

interface Own {
  '/TchRecordBoardPage': Route<TchRecordBoardArguments>
  '/StuNoteBoardPage': Route<StuNoteBoardArguments>
  /** Closes with the address of the picture that was chosen. */
  '/SNBAnswerImagePage': Route<{ imageUrls: readonly string[]; title: string }, string>
}

/**
 * Merges these paths into the shared `Routes`, so their arguments are known wherever that type is
 * used.
 */
declare module '../../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/TchRecordBoardPage': async () => (await import('./tch_record_board_page')).TchRecordBoardPage,
  '/StuNoteBoardPage': async () => (await import('./stu_note_board_page')).StuNoteBoardPage,
  '/SNBAnswerImagePage': async () => (await import('./snb_answer_image_page')).SNBAnswerImagePage,
}

export const next: NextOf<Own> = {
  '/TchRecordBoardPage': ['/SNBAnswerImagePage'],
  '/StuNoteBoardPage': ['/SNBAnswerImagePage'],
}

/**
 * What is `sent` passes through a reader, which turns it into the page's typed arguments.
 */
export const hostRoutes: HostRoutes<Own> = {
  '/TchRecordBoardPage': async (sent) => (await import('./board_for_host')).readRecordBoard(sent),
  '/StuNoteBoardPage': async (sent) => (await import('./board_for_host')).readNoteBoard(sent),
}
