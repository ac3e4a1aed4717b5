/*
 * Draws one homework of a holiday task as a card with its subject, its name and a list of rows.
 * Both exported cards have a helper turn the item into rows and leave the frame to the shared
 * `Card`. Tapping a row that carries an action hands that action and the item to `actions.run`.
 * The exercise card puts a row of its own above these, which runs no action and at most shows a
 * hint.
 */
import type { ReactNode } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { HDCardActions } from './hd_card_actions'
import {
  answerPublishText,
  type HDCardRow,
  holidayRows,
  limitText,
  mediaRows,
  resultOf,
  unavalibleHint,
  unSubmitted,
} from './hd_card_rows'
import { type HDListItem, isSubmitted } from './hd_list_item'
import './hd_cards.css'

interface CardProps {
  item: HDListItem
  actions: HDCardActions
}

/** A student's reading or punch-in. */
export function HDHolidayListCard(props: CardProps) {
  return <Card {...props} rows={holidayRows(props.item)} />
}

/** A student's exercise, which can't be entered in this app. */
export function HDListItemCell(props: CardProps) {
  const { item } = props
  const limit = limitText(item)
  // Changes the look alone: a faint row can still be tapped, and shows the hint unless the item
  // counts as submitted.
  const isFaint = item.unSubmitStatus === 'OVERDUE' || item.unSubmitStatus === 'UN_PUBLISH'
  return (
    <Card {...props} rows={mediaRows(item)}>
      <ZVSingleBtn
        callBack={() => isSubmitted(item) || ZVToast.show(unavalibleHint(item))}
        className={`hd-card__row ${isFaint ? 'hd-card__row--faint' : ''}`}
      >
        <Icon name="card" />
        在线练习
        {limit && <span className="hd-card__limit">{limit}</span>}
        {isSubmitted(item) ? <Result {...resultOf(item)} /> : <Status {...unSubmitted(item)} />}
        <span className="hd-card__times">
          {item.endTime && <span>截止：{item.endTime}</span>}
          <span>{answerPublishText(item)}</span>
        </span>
      </ZVSingleBtn>
    </Card>
  )
}

/**
 * `icon` is also the React key, so the rows of one card need different icons. A row without an
 * action gets no callback of its own.
 */
function Card(props: CardProps & { rows: HDCardRow[]; children?: ReactNode }) {
  const { item, actions, rows, children } = props
  return (
    <article className="hd-card" aria-label={item.name}>
      <h2 className="hd-card__head">
        <span data-type={item.homeworkType}>{item.courseName}</span>
        {item.name}
      </h2>
      {children}
      {rows.map(({ icon, title, action, ...status }) => (
        <ZVSingleBtn
          key={icon}
          callBack={action && (() => void actions.run(action, item))}
          className="hd-card__row"
        >
          <Icon name={icon} />
          {title}
          <Status {...status} />
        </ZVSingleBtn>
      ))}
    </article>
  )
}

/**
 * `name` completes the file name: `card` gives `images/icon_holiday_card.svg`.
 */
function Icon({ name }: { name: string }) {
  return <OwnPicture src={`images/icon_holiday_${name}.svg`} alt="" width={22} height={22} />
}

/**
 * The tone becomes an attribute for styling; if it is undefined, React leaves `data-tone` out.
 */
function Status({ text, tone }: Pick<HDCardRow, 'text' | 'tone'>) {
  return (
    <span className="hd-card__status" data-tone={tone}>
      {text}
    </span>
  )
}

function Result({ errors, score }: ReturnType<typeof resultOf>) {
  return (
    <span className="hd-card__status">
      错 <span data-tone="warning">{errors}</span> 题，得分：<span data-tone="main">{score}</span>
    </span>
  )
}
