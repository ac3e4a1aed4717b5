/*
 * Lets the user set the pen's width by steps or by slider, and its colour by dots. The width shown
 * is a local copy that follows the slider during a drag, while `onChange` gets a value when the
 * pointer is lifted or a button is tapped. Each report carries both colour and width, so the
 * receiver never has to merge them.
 */
import { type CSSProperties, useState } from 'react'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import { cssColor } from '../../../../noteboard/strokes/qor_snb_paint'
import './stu_note_bar_pen_menu.css'

interface StuNoteBarPenMenuProps {
  /**
   * Each colour also serves as a React key, so the list must hold no duplicates.
   */
  colorList: readonly number[]
  color: number
  width: number
  /** Gets every finished change. */
  onChange: (color: number, width: number) => void
}

/**
 * `widthAt` and the slider's share divide by the difference of these two, so they must not be
 * equal.
 */
const [thinnest, widest] = [1, 10]

/**
 * The keys have to match the colours of the list bit for bit, alpha included; a colour without an
 * entry gets no label.
 */
const colorNames = new Map([
  [0xffff0000, '红色'],
  [0xff0000ff, '蓝色'],
  [0xffff00ff, '紫色'],
  [0xffffc300, '黄色'],
  [0xff00e124, '绿色'],
  [0xff000000, '黑色'],
])

/** The slider has eleven stops, of which the first two are the thinnest pen. */
function widthAt(place: number): number {
  // Place 1 gives 0, which is raised to 1; place 2 gives 1.1, rounded to 1; place 5.5 gives 5, and
  // place 10 gives 10.
  return Math.max(thinnest, Math.round(((place - thinnest) / (widest - thinnest)) * 10))
}

export function StuNoteBarPenMenu({ colorList, color, width, onChange }: StuNoteBarPenMenuProps) {
  // The prop counts just at mounting; a later `width` doesn't move the slider.
  const [currentWidth, setWidth] = useState(width)
  // At width 1 the thinner button would lead to 0, and at 10 the thicker one to 11, so they get no
  // callback there.
  const stepButton = (to: number, icon: string, label: string) => (
    <ZVSingleBtn
      label={label}
      btnWidth={45}
      btnHeight={45}
      radius={8}
      clickGap={1}
      callBack={to >= thinnest && to <= widest ? () => onChange(color, to) : undefined}
    >
      <OwnPicture src={`images/stu_board_${icon}.svg`} alt="" width={14} height={14} />
    </ZVSingleBtn>
  )
  const share = (currentWidth - thinnest) / (widest - thinnest)
  return (
    <div className="stu-note-bar-pen-menu">
      <div>
        {stepButton(currentWidth - 1, 'sub', '变细')}
        <span
          className="stu-note-bar-pen-menu__slider"
          style={{ '--share': share } as CSSProperties}
        >
          <input
            type="range"
            aria-label="笔迹粗细"
            min={thinnest}
            max={widest}
            step="any"
            value={currentWidth}
            onChange={(event) => setWidth(widthAt(event.target.valueAsNumber))}
            // a finger's tap moves the thumb only after it was lifted
            onPointerUp={({ currentTarget: slider }) =>
              setTimeout(() => onChange(color, slider.valueAsNumber))
            }
          />
          <output>{currentWidth}</output>
        </span>
        {stepButton(currentWidth + 1, 'plus', '变粗')}
      </div>
      <div>
        {colorList.map((one) => (
          <ZVSingleBtn
            key={one}
            label={colorNames.get(one)}
            pressed={one === color}
            btnWidth={30}
            btnHeight={30}
            radius={15}
            callBack={() => one !== color && onChange(one, currentWidth)}
          >
            <span className="stu-note-bar-pen-menu__dot" style={{ background: cssColor(one) }}>
              {one === color && <OwnPicture src="images/stu_board_select.svg" alt="" />}
            </span>
          </ZVSingleBtn>
        ))}
      </div>
    </div>
  )
}
