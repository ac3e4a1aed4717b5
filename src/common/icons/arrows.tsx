import { OwnPicture } from '../../kit/frame/own_picture'
/** At the end of a row that leads on. */
export function RowArrow({
  isLarge = false,
  className,
}: {
  isLarge?: boolean
  className?: string
}) {
  const size = isLarge ? { width: 6, height: 11 } : { width: 5, height: 9 }
  return (
    <OwnPicture
      src="images/shchedule_item_arrow_right.svg"
      alt=""
      {...size}
      className={className}
    />
  )
}

/** Beside a choice whose tap offers the others. */
export function MenuArrow({ isOpen = false }: { isOpen?: boolean }) {
  return (
    <OwnPicture
      src={`images/icon_menu_${isOpen ? 'up' : 'down'}.svg`}
      alt=""
      width={8}
      height={5}
    />
  )
}

/** In the head of a section that folds. */
export function FoldArrow({ isOpen, isLarge = false }: { isOpen: boolean; isLarge?: boolean }) {
  const size = isLarge ? { width: 11, height: 6 } : { width: 8, height: 5 }
  return (
    <OwnPicture
      src={`images/shchedule_item_arrow_${isOpen ? 'up' : 'down'}.svg`}
      alt=""
      {...size}
    />
  )
}
