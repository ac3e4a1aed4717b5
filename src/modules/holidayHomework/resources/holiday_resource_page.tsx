/*
 * Shows the material of a homework as titled boxes, one for each section that the page state has
 * loaded. A section shows its files, the time at which it opens, or a note that there are none.
 * The files come in groups, and the type of a group's first file picks the cell for the whole
 * group. Files of an unknown kind or archives get a cell that hands them to another app.
 */
import { observer } from 'mobx-react-lite'
import type { HDResource } from '../../../common/file/hd_resource'
import { QorFile } from '../../../common/file/qor_file'
import { TimeUtils } from '../../../common/format/time_utils'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { HDFileCell } from '../../homework/hd_file_cell'
import { HDAudioPlayCell } from '../../homework/media/hd_audio_play_cell'
import { HDThumbnails } from '../../homework/media/hd_thumbnails'
import { HDVideoCell } from '../../homework/media/hd_video_cell'
import type { ResourceSection } from './holiday_resource_model'
import { HolidayResourcePageState } from './holiday_resource_page_state'
import './holiday_resource_page.css'

/** The material of one holiday homework. */
export function HolidayResourcePage({ args }: PageProps<'/HolidayResourcePage'>) {
  const state = useScreenState(() => new HolidayResourcePageState(args))
  return (
    <QorSafeStack title={args.navTitle}>
      <QorLoaded load={state.sections}>
        {(sections) => (
          <div className="holiday-resource-page">
            {sections.map((section) => (
              <Section key={section.title} {...section} />
            ))}
          </div>
        )}
      </QorLoaded>
    </QorSafeStack>
  )
}

/**
 * Having no files wins over being closed: without files the box says 暂无资料, whatever isOpen is.
 * With files but not open it tells the opening time, and with both it lists the groups. The titles
 * serve as keys in the page, so two sections must not share one.
 */
function Section({ title, hasFiles, isOpen, openTime, groups }: ResourceSection) {
  return (
    <section aria-label={title}>
      <h2>{title}</h2>
      <div className="holiday-resource-page__box">
        {hasFiles && isOpen ? (
          groups.map((files, at) => <Group key={at} files={files} />)
        ) : (
          <p>{hasFiles ? <Opening time={openTime} /> : '暂无资料'}</p>
        )}
      </div>
    </section>
  )
}

function Opening({ time }: { time: number }) {
  const text = TimeUtils.formatDateTimeStamp(time)
  // A time that gives no text is shown as not yet published, without the word 开放 behind it.
  if (!text) return '暂未发布'
  return (
    <>
      <time>{text}</time> 开放
    </>
  )
}

const Group = observer(function Group({ files }: { files: HDResource[] }) {
  // One group may mix types, as when a pdf and a docx lie together; the first file then decides
  // for all of them. An empty group has no type and ends up with the default cell and no rows.
  const type = files[0]?.type
  // Images leave early because they are drawn together as one grid, while the other kinds get a
  // cell for each file.
  if (type === 'image') {
    const columns = QorCommonUiSetting.instance.picRowCount
    return <HDThumbnails urls={files.map(({ path }) => path)} columns={columns} canRota={false} />
  }
  // A type that isn't in the table, or a missing one, falls back to HDFileCell. String() turns
  // undefined into a key that the table lacks.
  const Cell =
    {
      video: HDVideoCell,
      audio: HDAudioPlayCell,
      zip: HRUnknownFileCell,
      unknown: HRUnknownFileCell,
    }[String(type)] ?? HDFileCell
  return (
    <div className={`holiday-resource-page__files holiday-resource-page__files--${type}`}>
      {files.map((file, at) => (
        <Cell key={at} resource={file} />
      ))}
    </div>
  )
})

/** A file that the app can't show is handed to another one. */
function HRUnknownFileCell({ resource }: { resource: HDResource }) {
  const note = '（暂不支持此类文件, 你可以使用其他应用打开并预览）'
  return <HDFileCell resource={resource} note={note} open={(file) => void openElsewhere(file)} />
}

/**
 * The download flag is checked first, so a file that never arrived isn't passed on to be opened.
 * Each of the two failures has its own toast, and success shows nothing.
 */
async function openElsewhere({ download, localCachePath }: HDResource): Promise<void> {
  if (!download) ZVToast.show('文件下载失败')
  else if (!(await QorFile.openFileFor(localCachePath))) ZVToast.show('文件打开失败')
}
