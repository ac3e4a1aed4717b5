/*
 * Builds the drop-down menus of the board's toolbar, and the icon button that the bar and the line
 * style menu share. A menu is drawn from the bar's state as it is at the moment of opening and
 * goes into a popup layer, which is returned to the caller. A choice closes that layer and then
 * calls a method of the bar state, which passes the choice on to the page. The menus themselves
 * keep no record of what was chosen.
 */
import type { CSSProperties } from 'react'
import { BoardBesideMenu } from '../../../../board/board_beside_menu'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import type { ZVLayer } from '../../../../kit/navigation/zv_navigator'
import { ZVPopup } from '../../../../kit/sheets/zv_popup'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import type { QorSNBSharpType } from '../../../../noteboard/strokes/qnsb_path_model'
import { StuNoteBarPenMenu } from './stu_note_bar_pen_menu'
import {
  barClickGap,
  type BarMenu,
  colorList,
  type StuNoteBoardBarState,
  type StuNoteBoardBarType,
} from './stu_note_board_bar_state'
import './stu_note_bar_menus.css'

export interface ImageSources {
  showAskImage: boolean
  showAnswerImage: boolean
}

/** `x`: of the menu's middle, from the middle of the bar. */
const places = {
  pen: { x: -202, width: 35 * colorList.length + 30 },
  sharp: { x: -157, width: 100 },
  clear: { x: -21, width: 180 },
  image: { x: 20, width: 180 },
}

/** Opens a menu below the bar. Its first choice closes it. */
export function showBarMenu(
  menu: BarMenu,
  bar: StuNoteBoardBarState,
  sources: ImageSources,
): ZVLayer {
  // Wraps a report so that the layer closes first, and whatever the page opens in answer comes
  // after the menu has gone. `layer` is declared further down, which works because the wrapped
  // function runs on a tap, after `showMenu` has returned.
  const closing =
    <A extends unknown[]>(report: (...choice: A) => void) =>
    (...choice: A) => {
      layer.close()
      report(...choice)
    }
  const choose = closing((type: StuNoteBoardBarType) => bar.choose(type))
  // Elements for all four menus are created here, but just the picked one is rendered. Their
  // values are read once; as the first choice closes the menu, it needs no update while open.
  const content = {
    pen: (
      <StuNoteBarPenMenu
        colorList={colorList}
        color={bar.currentColor}
        width={bar.penWidth}
        onChange={closing((color, width) => bar.changePen(color, width))}
      />
    ),
    sharp: (
      <StuNoteBarSharpMenu
        type={bar.currentSharpType}
        onSelect={closing((type) => bar.changeSharp(type))}
      />
    ),
    clear: <StuNoteBarMenu items={clearItems} onSelect={choose} />,
    image: <StuNoteBarMenu items={imageItems(sources)} onSelect={choose} />,
  }[menu]
  // For the pen, six colours give a width of 35 * 6 + 30 = 240 pixels. A colour added to the list
  // widens the menu by 35.
  const { x, width } = places[menu]
  // React adds no unit to custom properties, so `px` is written out. The cast is needed because
  // `CSSProperties` doesn't know these names.
  const style = { '--x': `${x}px`, '--width': `${width}px` } as CSSProperties
  const layer = ZVPopup.showMenu(
    () => (
      <>
        <BoardBesideMenu className="stu-note-bar-menu__board" />
        <div
          className="stu-note-bar-menu"
          style={style}
          onClick={(event) => event.stopPropagation()}
        >
          {content}
        </div>
      </>
    ),
    // the board stays undimmed, also in a film
    { duration: 120, insets: { bottom: '100%' }, closesOnBack: true },
  )
  return layer
}

interface MenuItem {
  type: StuNoteBoardBarType
  itemName: string
  imageName?: string
}

const clearItems: MenuItem[] = [
  { type: 'clear', itemName: '清空笔迹' },
  { type: 'clearAll', itemName: '清空图片和笔迹' },
]

/**
 * The album and the camera are offered in any case, so the menu has two to four rows. A source
 * that is off leaves `false` in the list, which the filter takes out.
 */
function imageItems({ showAskImage, showAnswerImage }: ImageSources): MenuItem[] {
  const items: (MenuItem | false)[] = [
    showAskImage && {
      type: 'askImage',
      itemName: '对话图片',
      imageName: 'icon_noteboard_askimage',
    },
    showAnswerImage && {
      type: 'answerImage',
      itemName: '学生图片',
      imageName: 'stu_board_answerimage',
    },
    { type: 'image', itemName: '相册', imageName: 'album' },
    { type: 'camera', itemName: '拍照', imageName: 'camera' },
  ]
  return items.filter((item) => item !== false)
}

function StuNoteBarMenu(props: {
  items: MenuItem[]
  onSelect: (type: StuNoteBoardBarType) => void
}) {
  return (
    <div role="menu">
      {props.items.map(({ type, itemName, imageName }) => (
        <ZVSingleBtn
          key={type}
          role="menuitem"
          className="stu-note-bar-menu__row"
          callBack={() => props.onSelect(type)}
        >
          {imageName && (
            <OwnPicture src={`images/${imageName}.svg`} alt="" width={16} height={16} />
          )}
          {itemName}
        </ZVSingleBtn>
      ))}
    </div>
  )
}

/**
 * `as const` keeps each `style` a literal, so that it fits `QorSNBSharpType` when it is reported.
 */
const sharpItems = [
  { style: 'sharpLine', icon: 'sharp_line', label: '实线' },
  { style: 'sharpDottedLine', icon: 'sharp_dash', label: '虚线' },
] as const

function StuNoteBarSharpMenu(props: {
  type: QorSNBSharpType
  onSelect: (type: QorSNBSharpType) => void
}) {
  return (
    <div className="stu-note-bar-menu__styles">
      {sharpItems.map(({ style, ...item }) => (
        <BarButton
          key={style}
          {...item}
          pressed={style === props.type}
          onTap={() => props.onSelect(style)}
        />
      ))}
    </div>
  )
}

/**
 * `icon` is just the middle of a file name: `clear` loads `images/stu_board_clear.svg`. `onTap`
 * may be undefined but can't be left out, so a caller has to say outright that a button has no
 * action.
 */
export function BarButton(props: {
  icon: string
  label: string
  pressed?: boolean
  onTap: (() => void) | undefined
}) {
  const { icon, onTap, ...button } = props
  return (
    <ZVSingleBtn
      {...button}
      className="stu-note-bar-button"
      clickGap={barClickGap}
      callBack={onTap}
    >
      <OwnPicture src={`images/stu_board_${icon}.svg`} alt="" width={20} height={20} />
    </ZVSingleBtn>
  )
}
