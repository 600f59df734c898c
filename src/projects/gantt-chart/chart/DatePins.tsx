/*
 * Lays pinned days over the scrolling chart. Each pin gets a number, a colour and a horizontal
 * place from the time axis and the scroll position; line, button and card are all drawn from that
 * one list. The parent owns the pins, and every removal goes back to it as a new list through
 * `onChange`. A card looks up the items of its day in the rows it is given.
 */
import { X } from 'lucide-react'
import { Fragment } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useScrollLeft } from '~/foundation/scrolling/viewport'
import { ganttHeaderHeight, labelWidthFor, type TimeAxis, xOfDay } from '../timeline/axis'
import { ganttHexToRgba } from '../timeline/bars'
import { formatDayIndexLong } from '../timeline/days'
import { type DatePin, layoutPinCards, pinCardWidth, pinColors } from '../timeline/pins'
import { type ItemRow, itemsOfDay } from '../timeline/rows'
import { DayItems } from './DayItems'

interface DatePinsProps {
  pins: DatePin[]
  onChange(pins: DatePin[]): void
  rows: ItemRow[]
  axis: TimeAxis
  scroller: HTMLElement | null
  containerWidth: number
}

/** Pinned days, over the chart: a line for each one in view, and always its card. */
export function DatePins({ pins, onChange, rows, axis, scroller, containerWidth }: DatePinsProps) {
  const labelWidth = labelWidthFor(containerWidth)
  const scrollLeft = useScrollLeft(scroller)
  // Places are relative to the visible container: with labels 200 wide, a day at 500 on the axis
  // and a scroll of 300, `x` is 400. Number and colour follow the position in the list, so once
  // the first pin is removed, the second becomes number 1 and takes the first colour.
  const onScreen = pins.map((pin, index) => ({
    ...pin,
    number: index + 1,
    color: pinColors[index] ?? '',
    x: labelWidth + xOfDay(axis, pin.day) - scrollLeft,
    // Compares with the object from `pins` itself; the entries of `onScreen` are copies and would
    // match nothing.
    onRemove: () => onChange(pins.filter((other) => other !== pin)),
  }))
  // A line left of `labelWidth` would run over the item names, so it is dropped there and beyond
  // the right edge. The cards are laid out from the unfiltered list. The line lets the pointer
  // through to the chart, so the round button is what takes the click.
  return (
    <>
      {onScreen
        .filter(({ x }) => x >= labelWidth && x <= containerWidth)
        .map(({ id, x, color, number, onRemove }) => (
          <Fragment key={id}>
            <span
              className="pointer-events-none absolute bottom-0 -ml-px w-0.5"
              style={{ left: x, top: ganttHeaderHeight, backgroundColor: color }}
            />
            <button
              {...tooltip('핀 제거')}
              type="button"
              aria-label={`${number} 핀 제거`}
              className="absolute z-1 size-4.5 -translate-1/2 rounded-full border-2 bg-sheet text-ink text-micro leading-none"
              style={{ left: x, top: ganttHeaderHeight + 1, borderColor: color }}
              onClick={onRemove}
            >
              {number}
            </button>
          </Fragment>
        ))}
      {layoutPinCards(onScreen, labelWidth, containerWidth).map(({ id, day, number, color, left, top, onRemove }) => (
        <div key={id} className="absolute" style={{ left, top, width: pinCardWidth }}>
          <PinCard day={day} number={number} color={color} rows={rows} onRemove={onRemove} />
        </div>
      ))}
      <Button size="small" variant="secondary" className="absolute top-1 right-3 z-1 narrow:h-6.5!" onClick={() => onChange([])}>
        📍 {pins.length} · 모두 지우기
      </Button>
    </>
  )
}

interface PinCardProps {
  day: number
  number: number
  color: string
  rows: ItemRow[]
  onRemove(): void
}

function PinCard({ day, number, color, rows, onRemove }: PinCardProps) {
  // The header counts all items of the day, while the limit of 10 goes to the list alone: with 14
  // items it still says 14.
  const nodes = itemsOfDay(rows, day)
  const date = formatDayIndexLong(day)
  return (
    <section aria-label={`핀 ${date}`} className="flex max-h-41 flex-col overflow-hidden rounded-8 bg-sheet shadow-2">
      <header
        className="flex h-8 shrink-0 items-center gap-1.5 border-t-3 pr-1 pl-2.5 text-ink text-small"
        style={{ borderColor: color, backgroundColor: ganttHexToRgba(color, 0.14) }}
      >
        <b>{number}</b>
        <span className="flex-1 font-semibold">{date}</span>
        <span className="text-soft">{nodes.length}건</span>
        <IconButton label="핀 제거" size="small" onClick={onRemove}>
          <X />
        </IconButton>
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard. */}
      <div tabIndex={0} className="overflow-y-auto -outline-offset-2">
        <DayItems nodes={nodes} most={10} emptyText="이 날짜에 걸친 항목 없음" />
      </div>
    </section>
  )
}
