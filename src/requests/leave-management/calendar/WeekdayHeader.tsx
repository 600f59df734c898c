/*
 * A row of weekday labels with a muted weekend, hidden from screen readers because the day buttons
 * name their own dates.
 */
import { weekdayLabels } from '~/foundation/dates/labels'

export function WeekdayHeader() {
  return (
    <div aria-hidden="true" className="grid grid-cols-7 py-1 text-center text-caption">
      {weekdayLabels.map((label, weekday) => (
        <span key={label} className={weekday === 0 || weekday === 6 ? 'font-normal text-muted' : 'font-semibold text-body'}>
          {label}
        </span>
      ))}
    </div>
  )
}
