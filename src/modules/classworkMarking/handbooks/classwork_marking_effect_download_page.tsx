/*
 * Shows the downloaded handbooks month by month, with a mode for deleting several at once. The
 * page keeps nothing itself: it reads the sections, the mode and the selection from its state
 * while it renders, and sends taps back to the state's methods. While editing, the button in the
 * header gives way to a bar at the bottom with the number of selected files.
 */
import { observer } from 'mobx-react-lite'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ClassworkMarkingEffectDownloadPageState } from './classwork_marking_effect_download_page_state'
import { DownloadCell } from './download_cell'
import './classwork_marking_effect_download_page.css'

export const ClassworkMarkingEffectDownloadPage = observer(
  function ClassworkMarkingEffectDownloadPage({
    args,
  }: PageProps<'/ClassworkMarkingEffectDownloadPage'>) {
    // The route's arguments, one handbook to download or none, go into the state when it is
    // created.
    const state = useScreenState(() => new ClassworkMarkingEffectDownloadPageState(args))
    const { sections, editing, selected } = state
    const edit = (
      <ZVSingleBtn
        callBack={() => state.beginEditing()}
        label="批量删除"
        btnWidth={40}
        btnHeight={40}
      >
        <OwnPicture src="images/icon_wrongpaper_delete.svg" alt="" width={20} height={20} />
      </ZVSingleBtn>
    )
    // Selection is compared by identity, so a row stays selected only as long as the state keeps
    // the same file object. onDeleted merely takes the row away; the deleting is done by then.
    const months = sections.map(({ yearMonth, files }) => (
      <section key={yearMonth}>
        <h2 className="download-page__month">{yearMonth}</h2>
        <div className="download-page__files">
          {files.map((file) => (
            <DownloadCell
              key={file.key}
              file={file}
              editing={editing}
              isSelected={selected.includes(file)}
              onSelect={() => state.toggle(file)}
              onDeleted={() => state.drop(file)}
            />
          ))}
        </div>
      </section>
    ))
    // Emptiness is judged by the sections and not by the loaded list, because that list still
    // holds files that have failed or been deleted since.
    return (
      <QorSafeStack title="下载记录" actions={!editing && edit}>
        <div className="download-page">
          <div className="download-page__list">
            <QorLoaded load={state.records} isEmpty={() => sections.length === 0}>
              {() => months}
            </QorLoaded>
          </div>
          {editing && (
            <DownloadBottomView
              count={selected.length}
              onCancel={() => state.cancelEditing()}
              onDelete={() => void state.deleteSelected()}
            />
          )}
        </div>
      </QorSafeStack>
    )
  },
)

/**
 * With nothing selected the delete button has no callback. Deleting leaves the bar in place; only
 * cancelling ends the mode.
 */
function DownloadBottomView(props: { count: number; onCancel: () => void; onDelete: () => void }) {
  const { count, onCancel, onDelete } = props
  return (
    <div className="download-page__bar">
      <span>
        已选 <em>{count}</em> 份
      </span>
      <ZVBarBtn title="取消" callBack={onCancel} />
      <ZVBarBtn
        title="删除"
        bgColor="var(--main-color)"
        callBack={count > 0 ? onDelete : undefined}
      />
    </div>
  )
}
