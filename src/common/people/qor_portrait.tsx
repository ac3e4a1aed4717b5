import type { CSSProperties } from 'react'
import { familyNameOf } from './family_name'
import { OwnPicture } from '../../kit/frame/own_picture'
import './qor_portrait.css'

const colors = ['#4a86e8', '#2a9d8f', '#8a6fd1', '#cf7440', '#c65b82', '#5b7a99']

/** Stands beside a name: the family name on the person's colour, or a figure when there is none. */
export function QorPortrait({ name, size }: { name: string; size: number }) {
  const family = familyNameOf(name)
  if (!family)
    return <OwnPicture src="images/video_chart_stuIcon.svg" alt="" width={size} height={size} />
  const codes = Array.from(name.trim(), (letter) => letter.codePointAt(0) ?? 0)
  const sum = codes.reduce((before, code) => before + code, 0)
  const style = {
    '--portrait-color': colors[sum % colors.length],
    width: size,
    height: size,
    fontSize: size * (Array.from(family).length > 1 ? 0.38 : 0.5),
  } as CSSProperties
  // the style sheet draws it, so that the row's text stays the name alone
  return <span aria-hidden className="qor-portrait" data-family={family} style={style} />
}
