import type { ReactNode } from 'react'
import { useLayer } from '../navigation/zv_navigator_view'
import { ZVSingleBtn } from '../buttons/zv_single_btn'
import { OwnPicture } from '../frame/own_picture'
import './zv_common_sheet.css'

interface ZVCommonSheetProps {
  title: ReactNode
  /** Beside the title, up to the close button. */
  headerRow?: ReactNode
  /** Absent: as high as its content. */
  height?: number | string
  children: ReactNode
}

/** The body of a sheet with a title and a close button. */
export function ZVCommonSheet({ title, headerRow, height, children }: ZVCommonSheetProps) {
  const layer = useLayer()
  return (
    <div className="zv-common-sheet" style={{ height }}>
      <div className="zv-common-sheet__bar">
        <h2 className="zv-common-sheet__title">{title}</h2>
        {headerRow && <div className="zv-common-sheet__header-row">{headerRow}</div>}
        <ZVSingleBtn
          callBack={() => layer.close()}
          label="关闭"
          btnWidth={48}
          btnHeight={48}
          backgroundColor="transparent"
        >
          <OwnPicture src="images/icon_delete.svg" alt="" width={10} height={10} />
        </ZVSingleBtn>
      </div>
      <div className="zv-common-sheet__body">{children}</div>
    </div>
  )
}
