/*
 * Draws one day of the week grid as layers: 24 slot buttons at the bottom, event blocks and
 * overflow boxes over them, and a line for the present on top. layoutDayEvents picks the day's
 * timed events out of spans and gives their tops and heights in pixels; the components here add
 * the place across the column, colours and text. The parent has to make the column 24 * hourHeight
 * pixels high, since the slots share out the height they find while the blocks are placed by
 * hourHeight. Clicks go back to the parent through callbacks, and no state is held.
 */
import type { CSSProperties } from 'react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { toYmd } from '~/foundation/dates/local-days'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { type EventViewProps, eventColor, formatHour, formatHours, tinted, titleWithRule } from '../events/display'
import { RepeatMark } from '../events/marks'
import { openByClick } from '../events/open-by-click'
import { type EventSpan, hoursAfter } from '../events/spans'
import { layoutDayEvents, type OverflowBox, type PlacedEvent, weekGridMetrics } from './day-layout'

/**
 * 0 to 23, each value equal to its index.
 */
export const hoursOfDay = Array.from({ length: 24 }, (_, hour) => hour)

interface DayColumnProps extends EventViewProps {
  day: Date
  /**
   * May hold other days' events and all-day ones: layoutDayEvents drops them, and sorts a copy.
   */
  spans: readonly EventSpan[]
  /**
   * In pixels. At 44, an event at 09:30 starts 418 px down.
   */
  hourHeight: number
  /** Given for today's column. */
  now: Date | undefined
  isSelected: boolean
  onMoreClick(day: Date): void
  /**
   * Gets the full hour that was clicked, in local time.
   */
  onSlotClick(start: Date): void
}

export function DayColumn({ day, spans, hourHeight, now, isSelected, onMoreClick, onSlotClick, ...view }: DayColumnProps) {
  // A group that needs four lanes comes back with lanes 0 and 1 in placed and the rest behind one
  // box in overflow, so the two lists never claim the same place.
  const { placed, overflow } = layoutDayEvents(day, spans, hourHeight)
  // The order of the children is the order of painting. The line for the present comes last and
  // takes no pointer events, so a click on it reaches the event or slot beneath.
  return (
    <div
      data-day={toYmd(day)}
      className={classes('@container/day relative min-w-0 flex-1 border-line border-l', isSelected && 'bg-accent-row/40')}
    >
      <HourSlots day={day} onSlotClick={onSlotClick} />
      {placed.map((block) => (
        <EventBlock key={block.ev.id} block={block} {...view} />
      ))}
      {overflow.map((box) => (
        <Overflow key={box.key} box={box} color={eventColor(box.sample, view.calendarsById)} onClick={() => onMoreClick(day)} />
      ))}
      {now && (
        <div
          className="pointer-events-none absolute inset-x-0 h-px bg-rose-500"
          style={{ top: hoursAfter(day.getTime(), now.getTime()) * hourHeight }}
        >
          <span className="absolute -top-0.75 -left-1 size-1.75 rounded-full bg-rose-500" />
        </div>
      )}
    </div>
  )
}

/** No stops for Tab, of which a week would have 168: the keyboard makes an event with the header's button. */
function HourSlots({ day, onSlotClick }: Pick<DayColumnProps, 'day' | 'onSlotClick'>) {
  // The start is built from year, month, date and hour, not by adding hours to midnight, so that
  // slot 15 means 15:00 even on a day when the clocks change.
  return (
    <div className="grid h-full grid-rows-24">
      {hoursOfDay.map((hour) => (
        <button
          key={hour}
          type="button"
          tabIndex={-1}
          aria-label={`${formatMonthDayWeekday(day)} ${formatHour(hour)}`}
          {...openByClick(() => onSlotClick(new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour)))}
          className="border-well border-t -outline-offset-2 first:border-t-0 hover:bg-hover"
        />
      ))}
    </div>
  )
}

/**
 * For col 1 of 3, left is 33.33% + 1px and width 33.33% - 2px, which leaves a gap of 2 px between
 * neighbours. Needs 0 <= col < cols.
 */
const inColumn = (col: number, cols: number): CSSProperties => ({
  left: `calc(${(col * 100) / cols}% + 1px)`,
  width: `calc(${100 / cols}% - 2px)`,
})

/**
 * A third of a phone's column has room for one letter. The column is asked for its width, not each box: hundreds of containers
 * would each be laid out before their content is styled.
 */
const unlessSliver = (cols: number) => (cols > 2 ? '@max-[90px]/day:sr-only' : cols > 1 && '@max-[60px]/day:sr-only')
/**
 * In pixels. Equal to leastBlockHeight, so the lowest block still holds one line of title.
 */
const lineHeight = 16
/** Clipped, not hidden, which would make each a scroll container. */
const boxLook = 'absolute flex flex-col overflow-clip rounded-4 text-caption -outline-offset-2'

function EventBlock({ block: { ev, top, height, col, cols }, calendarsById, onEventClick }: EventViewProps & { block: PlacedEvent }) {
  // At 44 px an hour, 30 minutes give 22 px and the title alone; 45 minutes give 33 px and the
  // hours below it.
  const hasTwoLines = height > weekGridMetrics.oneLineHeight
  // One line is set aside for the hours: 88 px hold five lines, so four go to the title. The
  // lowest blocks would come to 0, hence the minimum of 1.
  const titleLines = Math.max(1, Math.floor(height / lineHeight) - 1)
  // backgroundColor is taken out because as an inline style it would override both bg-sheet and
  // the hover class. Painted as an image, it lets them show beneath.
  const { backgroundColor, ...colors } = tinted(eventColor(ev, calendarsById), 'block')
  return (
    <button
      type="button"
      {...tooltip(titleWithRule(ev))}
      onClick={() => onEventClick(ev)}
      // The tint lies on white, which keeps the hour lines out of the text; the white edge parts it from the next event.
      style={{ top, height, ...inColumn(col, cols), ...colors, backgroundImage: `linear-gradient(${backgroundColor} 0 0)` }}
      className={classes(
        boxLook,
        'border-l-2 bg-sheet text-left shadow-[0_-1px_var(--color-sheet)] hover:bg-well',
        cols > 1 ? 'pl-1 narrow:pl-px' : 'pl-1.5 narrow:pl-0.5',
        hasTwoLines ? 'pt-0.5' : 'justify-center',
      )}
    >
      <span
        className={classes(
          'w-full shrink-0 overflow-clip font-semibold *:[svg]:mr-0.5 *:[svg]:inline *:[svg]:align-[-1px]',
          titleLines === 1 && 'text-ellipsis whitespace-nowrap narrow:whitespace-normal narrow:break-all',
        )}
        style={{ maxHeight: titleLines * lineHeight }}
      >
        <RepeatMark event={ev} />
        {ev.title}
      </span>
      {hasTwoLines && (
        <span className={classes('font-normal text-tag proportional-nums leading-3.5 [overflow-wrap:normal]', unlessSliver(cols))}>
          {formatHours(ev)}
        </span>
      )}
    </button>
  )
}

/**
 * Stands in the last of the three columns, from 66.67% on. It fits there because a group with
 * hidden events has its blocks laid out with cols 3 and only in columns 0 and 1. The colour must
 * be a six-digit hex value, since 66 is appended to it as the alpha, about 40%.
 */
function Overflow({ box: { top, height, hiddenCount }, color, onClick }: { box: OverflowBox; color: string; onClick(): void }) {
  const { mostColumns, oneLineHeight } = weekGridMetrics
  // borderColor follows the spread of tinted and so wins over a border colour from there. Words
  // that find no room become sr-only, which keeps them for screen readers.
  return (
    <button
      type="button"
      {...tooltip(`${hiddenCount}개 더`)}
      onClick={onClick}
      style={{ top, height, ...inColumn(mostColumns - 1, mostColumns), ...tinted(color, 'faint'), borderColor: `${color}66` }}
      className={classes(boxLook, 'items-center justify-center whitespace-nowrap border border-dashed hover:border-solid')}
    >
      <span className="font-semibold proportional-nums">
        +{hiddenCount}
        <span className="@max-[90px]/day:sr-only">개</span>
      </span>
      {height > oneLineHeight && <span className="font-normal text-micro @max-[120px]/day:sr-only">더 보기</span>}
    </button>
  )
}
