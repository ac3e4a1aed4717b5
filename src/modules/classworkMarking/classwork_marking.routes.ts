import type { QorId } from '../../json/qor_json'
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { QorFileInfo } from '../../sql/qor_file_info'
import type { ClassworkMarkingClassOption } from './classwork_marking_class_option'
import type { ClassworkMarkingArguments } from './models/classwork_marking_arguments'

interface Classwork {
  classwork_id: QorId
  classwork_name: string
}

interface Own {
  '/ClassworkMarkingClassListPage': Route<
    Classwork & {
      pad_support: boolean
      /** "GROUP": it was given to groups of students, not to classes. */
      scopeType: string
      /** The user may act on all groups at once. */
      groupOperation: boolean
      show_setting: boolean
    }
  >
  /** Closes with true when the counts of the classes may have changed. */
  '/ClassworkMarkingOverviewPage': Route<
    {
      classworkId: QorId
      classId: QorId
      classworkName: string
      className: string
      classOptions: readonly ClassworkMarkingClassOption[]
    },
    boolean
  >
  /** Closes with true when something was saved. */
  '/ClassworkMarkingPage': Route<ClassworkMarkingArguments, boolean>
  '/ClassworkMarkingReopenPage': Route<Classwork>
  /** With the one handbook that is to be downloaded, or none. */
  '/ClassworkMarkingEffectDownloadPage': Route<readonly QorFileInfo[]>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/ClassworkMarkingOverviewPage': async () =>
    (await import('./overview/classwork_marking_overview_page')).ClassworkMarkingOverviewPage,
  '/ClassworkMarkingReopenPage': async () =>
    (await import('./reopen/classwork_marking_reopen_page')).ClassworkMarkingReopenPage,
  '/ClassworkMarkingEffectDownloadPage': async () =>
    (await import('./handbooks/classwork_marking_effect_download_page'))
      .ClassworkMarkingEffectDownloadPage,
  '/ClassworkMarkingPage': async () =>
    (await import('./marking/pages/classwork_marking_page')).ClassworkMarkingPage,
  '/ClassworkMarkingClassListPage': async () =>
    (await import('./classList/classwork_marking_class_list_page')).ClassworkMarkingClassListPage,
}

export const next: NextOf<Own> = {
  '/ClassworkMarkingClassListPage': ['/ClassworkMarkingOverviewPage'],
  '/ClassworkMarkingOverviewPage': ['/ClassworkMarkingPage'],
}
