/*
 * Builds the database record for a new handbook from the task, the choice, the address and the
 * current user.
 */
import { withFraction } from '../../../common/format/with_fraction'
import { QorUser } from '../../../model/qor_user'
import type { QorFileInfo } from '../../../sql/qor_file_info'
import type { HandbookChoice } from './handbook_options'

/** The record of a handbook that is about to be downloaded from `url`. */
export function handbookFileInfo(
  task: { classworkName: string; subjectName: string },
  choice: HandbookChoice,
  url: string,
  schoolTerm: string,
): QorFileInfo {
  // `FileModel` puts a record with an empty `cacheDate` under the current month.
  return {
    cacheDate: '',
    courseCode: '',
    fileName: `${task.classworkName}-${editionOf(choice)}`,
    fileType: resolveFileSuffix(url),
    schoolTerm,
    timesnap: withFraction(Date.now() / 1000),
    urlPath: url,
    account: QorUser.instance.username,
    courseName: task.subjectName,
  }
}

function editionOf(choice: HandbookChoice): string {
  if ('personalParts' in choice) return '年级推题教师版'
  return choice.userType === 'student' ? '典例精练学生版' : '典例精练教师版'
}

function resolveFileSuffix(url: string): string {
  const path = URL.canParse(url) ? new URL(url).pathname : ''
  // The suffix may hold no slash, so `/v1.2/handbook` yields none and falls back to `word`, while
  // `/a/b.DOCX` gives `docx`. An address that cannot be parsed also ends as `word`.
  return /\.([^./]+)$/.exec(path)?.[1]?.toLowerCase() ?? 'word'
}
