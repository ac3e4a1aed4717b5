/*
 * Tests the state of the download page against files and a database in memory and a fixed date. A
 * helper opens a page and waits until its records are read; the tests then move the faked
 * downloads on by hand and compare the shown rows, the records and the toasts. They cover a
 * failing, a deleted and a continuing download.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { QorFile } from '../../../common/file/qor_file'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorUser } from '../../../model/qor_user'
import type { QorFileInfo } from '../../../sql/qor_file_info'
import { QorSQL } from '../../../sql/qor_sql'
import { FakeSchool } from '../../../testing/fake_school'
import type { MemoryFiles } from '../../../testing/memory_files'
import { useMemorySqlite } from '../../../testing/memory_sqlite'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { toasts } from '../../../testing/toasts'
import { ClassworkMarkingEffectDownloadPageState } from './classwork_marking_effect_download_page_state'
import { handbookFileInfo } from './handbook_file_info'

let files: MemoryFiles
beforeEach(async () => {
  files = new FakeSchool().device.files
  await useMemorySqlite()
  ZVToast.messages = []
  // Only Date is faked, so timers go on running and vi.waitFor can still poll. Months count from
  // zero, so index 4 is May, the month under which a new download appears.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 20) })
  onTestFinished(() => void vi.useRealTimers())
})

/**
 * The address is made from the name, so two infos with the same name count as the same download.
 * An empty cacheDate stands for one that isn't stored yet.
 */
function info(fileName: string, cacheDate = ''): QorFileInfo {
  const task = { classworkName: '', subjectName: '' }
  const url = `https://files.test/${fileName}.pdf`
  return { ...handbookFileInfo(task, { userType: 'student' }, url, ''), fileName, cacheDate }
}

/**
 * Without its file, a record is what remains when the file itself has been lost, and the page has
 * to fetch it again.
 */
async function store(record: QorFileInfo, withFile = true): Promise<void> {
  await QorSQL.instance.saveFileInfo(record)
  if (withFile) await files.write(await QorFile.effectHomeworkCachePath(record), new Blob([]))
}

async function openPage(incoming: QorFileInfo[], life = screenLife()) {
  const page = new ClassworkMarkingEffectDownloadPageState(incoming)
  page.open(life.signal)
  await vi.waitFor(() => expect(page.records.status).toBe('ready'))
  await settle()
  return page
}

/**
 * One text for each month, with the file names run together in the order shown, such as "2026年05月
 * nca".
 */
const shown = ({ sections }: ClassworkMarkingEffectDownloadPageState) =>
  sections.map(
    (one) => `${one.yearMonth} ${one.files.map((file) => file.fileInfo.fileName).join('')}`,
  )
const recorded = async () =>
  (await QorSQL.instance.queryAllFileInfos(QorUser.instance.username)).map((one) => one.fileName)

test('a new download joins its month; a record whose file does not come again is removed', async () => {
  await store(info('a', '2026.05.01 08:00'))
  await store(info('b', '2026.03.09 08:00'), false)
  await store(info('c', '2026.05.11 08:00'))
  // The file of n is available at once, so the download that is moved by hand below is that of b,
  // whose file is missing.
  files.remote.set(info('n').urlPath, 'at once')
  const page = await openPage([info('n')])
  // March comes before May, as the months ascend. Within May the order is reversed: n is new, c is
  // from the 11th and a from the 1st.
  expect(shown(page)).toEqual(['2026年03月 b', '2026年05月 nca'])
  files.downloads[0]?.progress(1, 2)
  expect(page.sections[0]?.files[0]).toMatchObject({ fileState: 'downloading', progress: 0.5 })
  files.downloads[0]?.fail()
  await settle()
  // With its only file gone, the month of March disappears too.
  expect(shown(page)).toEqual(['2026年05月 nca'])
  expect(toasts()).toEqual(['文件下载失败，该项已移除'])
  expect(await recorded()).toEqual(['a', 'c', 'n'])
})

test('deleting a running download reports nothing, and leaves neither record nor file', async () => {
  await store(info('a', '2026.04.01 08:00'))
  const page = await openPage([info('n')])
  page.beginEditing()
  // Selects both the stored file and the one still being downloaded.
  for (const section of page.sections) for (const file of section.files) page.toggle(file)
  await page.deleteSelected()
  await settle()
  // The editing mode outlasts the deletion, with nothing left selected.
  expect(page).toMatchObject({ editing: true, selected: [], sections: [] })
  expect([toasts(), await recorded(), files.contents.size]).toEqual([[], [], 0])
})

test('a download outlasts the page, and shows there again: once, also when it is asked for again', async () => {
  const life = screenLife()
  await openPage([info('n')], life)
  // Ends the first page while its download is still running.
  life.abort()
  // The first round asks for nothing, the second for the same address with another timesnap. Both
  // must show the one running download.
  for (const asked of [[], [{ ...info('n'), timesnap: '2.5' }]]) {
    const page = await openPage(asked)
    files.downloads[0]?.progress(1, 4)
    expect(shown(page)).toEqual(['2026年05月 n'])
    expect(page.sections[0]?.files[0]).toMatchObject({ fileState: 'downloading', progress: 0.25 })
  }
  files.downloads[0]?.finish('whole')
  await settle()
  expect(shown(await openPage([]))).toEqual(['2026年05月 n'])
  // Four pages were opened, yet the file was requested once.
  expect(files.downloads).toHaveLength(1)
})
