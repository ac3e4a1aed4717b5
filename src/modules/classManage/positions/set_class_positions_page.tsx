/*
 * Shows one card for each position of a class, with its holders and the buttons to edit or clear
 * them. The positions and the holders are loaded separately, so cards can stand there before their
 * names arrive. The top bar switches between the classes that the route brought along, and each
 * action goes to the page state, which reloads the holders after a change.
 */
import { observer } from 'mobx-react-lite'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { ClassSwitch } from '../class_switch'
import { type ClassPosition, studyMonitor } from './class_position'
import { SetClassPositionsPageState } from './set_class_positions_page_state'
import '../class_manage_cards.css'

/** The positions whose holders may give homework to their class. */
export const SetClassPositionsPage = observer(function SetClassPositionsPage({
  args,
}: PageProps<'/SetClassPositionsPage'>) {
  const layer = useLayer<'/SetClassPositionsPage'>()
  const state = useScreenState(() => new SetClassPositionsPageState(args))
  // The state was built from the same args, so an index in this menu is a place in its list of
  // classes.
  const classSwitch = <ClassSwitch classes={args.info} page={state} />
  // Going back through the bar closes with true, the only result the route has, whether or not a
  // position was changed.
  return (
    <QorSafeStack title="设置班级职务" menu={classSwitch} navBackClick={() => layer.close(true)}>
      <QorRefreshList head={state.head}>
        <QorLoaded load={state.positions} loading={null}>
          {(positions) => (
            <div className="class-manage-cards">
              {positions.map((one) => (
                <ClassPositionCell key={one.subjectCode} position={one} page={state} />
              ))}
            </div>
          )}
        </QorLoaded>
      </QorRefreshList>
    </QorSafeStack>
  )
})

/**
 * An observer of its own, so that a card is drawn again when the holders arrive, even though the
 * list of positions stays as it was.
 */
const ClassPositionCell = observer(function ClassPositionCell(props: {
  position: ClassPosition
  page: SetClassPositionsPageState
}) {
  const { position, page } = props
  // Empty both while the holders load and when there are none; the card then leaves out the list.
  // Editing is off until the holders are ready, whereas clearing needs no knowledge of them, since
  // it sends an empty list.
  const holders = page.holdersOf(position)
  return (
    <section className="class-manage-card" aria-label={position.title}>
      <div className="class-manage-card__title">
        <OwnPicture src={`images/ic_${iconOf(position)}.svg`} alt="" width={28} height={28} />
        <h2>{position.title}</h2>
        <ZVSingleBtn
          label="编辑"
          callBack={page.canEdit ? () => void page.edit(position) : undefined}
        >
          <OwnPicture src="images/ic_make_note.svg" alt="" width={18} height={18} />
        </ZVSingleBtn>
        <ZVSingleBtn label="清空" callBack={() => void page.clear(position)}>
          <OwnPicture src="images/ic_reset.svg" alt="" width={18} height={18} />
        </ZVSingleBtn>
      </div>
      {holders.length > 0 && (
        <ul className="class-manage-card__holders">
          {holders.map(({ id, name }) => (
            <li key={String(id)}>{name}</li>
          ))}
        </ul>
      )}
    </section>
  )
})

/**
 * The subjects that have a picture of their own.
 */
const subjectIcons = new Set(
  'chinese math english physics chemistry politics history geography biology'.split(' '),
)

/**
 * The code MATH gives "math" and so images/ic_math.svg; a code outside the set gives the general
 * "subject". The study monitor is handled first, because its code is no subject and would
 * otherwise end up with the general picture.
 */
function iconOf({ subjectCode }: ClassPosition): string {
  if (subjectCode === studyMonitor.subjectCode) return 'xxwy'
  const code = subjectCode.toLowerCase()
  return subjectIcons.has(code) ? code : 'subject'
}
