/*
 * Shows a dialog for choosing the colour and the paper of a board. The choice starts from the
 * style in use and lives in the dialog's own state, so tapping changes only the marks and previews
 * in it. The confirm button closes the dialog and then hands both values to onConfirm; the close
 * button hands over nothing.
 */
import { useState } from 'react'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { QorSNBPaperType } from '../../../noteboard/paint/qor_snb_paper_painter'
import { cssColor } from '../../../noteboard/strokes/qor_snb_paint'
import './snb_page_style_alert.css'

export interface PageStyle {
  /**
   * Alpha is in the highest byte, then red, green and blue: 0xfffffae7 is opaque, with red ff,
   * green fa and blue e7.
   */
  boardColor: number
  paperType: QorSNBPaperType
}

/**
 * Has a name because the paper previews compare with it to choose their dark pictures.
 */
const black = 0xff000000
const colors = [
  [0xffffffff, '白色'],
  [0xfffffae7, '米色'],
  [0xffa1ef9b, '绿色'],
  [0xffffafdf, '粉色'],
  [0xff9edfff, '蓝色'],
  [0xffe0e0e0, '灰色'],
  [black, '暗色'],
] as const

/**
 * The type, the label and the middle of the picture's file name; undefined draws no lines. On
 * black, padding_line becomes images/stu_board_padding_line_dark.svg, and on other colours the
 * same without _dark.
 */
const papers = [
  ['none', '空白', undefined],
  ['longPaddingLine', '宽横格', 'padding_line'],
  ['shortGridLine', '中格纹', 'grid_line'],
] as const

/**
 * The choice comes back through onConfirm and not as a result. inUse may be a living object such
 * as the board's controller: useState keeps the values of the first render, so later changes to it
 * do not move the choice.
 */
export function showPageStyleAlert(inUse: PageStyle, onConfirm: (style: PageStyle) => void): void {
  ZVDialog.show(() => <SNBPageStyleAlert inUse={inUse} onConfirm={onConfirm} />)
}

/** The colour and the paper of a board. */
function SNBPageStyleAlert(props: { inUse: PageStyle; onConfirm: (style: PageStyle) => void }) {
  const layer = useLayer()
  const [boardColor, setColor] = useState(props.inUse.boardColor)
  const [paperType, setPaper] = useState(props.inUse.paperType)
  const confirm = () => {
    // Closed first, so that the dialog is already on its way out when onConfirm recolours the
    // board and may lay its background anew.
    layer.close()
    props.onConfirm({ boardColor, paperType })
  }
  return (
    <div className="snb-page-style">
      <header>
        <ZVInkWell label="关闭" callBack={() => layer.close()}>
          <OwnPicture src="images/stu_board_close.svg" alt="" width={34} height={34} />
        </ZVInkWell>
        <h2>自定义背景</h2>
        <ZVInkWell label="确定" callBack={confirm}>
          <OwnPicture src="images/stu_board_paper_unselected.svg" alt="" width={34} height={34} />
        </ZVInkWell>
      </header>
      <section>
        <h3>颜色</h3>
        <div className="snb-page-style__colors">
          {colors.map(([color, name]) => (
            <ZVInkWell
              key={name}
              pressed={color === boardColor}
              clickGap={0}
              callBack={() => setColor(color)}
            >
              <i style={{ background: cssColor(color) }} />
              {name}
            </ZVInkWell>
          ))}
        </div>
        <h3>背景</h3>
        <div className="snb-page-style__papers">
          {papers.map(([type, name, lines]) => (
            <ZVInkWell
              key={name}
              pressed={type === paperType}
              clickGap={0}
              callBack={() => setPaper(type)}
            >
              <i style={{ background: cssColor(boardColor) }}>
                {lines && (
                  <OwnPicture
                    src={`images/stu_board_${lines}${boardColor === black ? '_dark' : ''}.svg`}
                    alt=""
                  />
                )}
                {type === paperType && (
                  <OwnPicture
                    src="images/stu_board_paper_selected.svg"
                    alt=""
                    width={27}
                    height={27}
                  />
                )}
              </i>
              {name}
            </ZVInkWell>
          ))}
        </div>
      </section>
    </div>
  )
}
