/*
 * Lists the half hours of a day that the caller lets through and reports the one that is clicked.
 * One option, `nearest`, is both scrolled to the middle and the only Tab stop; from there the
 * arrow keys move the focus among its siblings without picking.
 */
import type { KeyboardEvent } from 'react'
import { classes } from '../classes'
import { timeOfMinutes } from './typed-dates'

interface TimePickerProps {
  /** "15:30", or empty. */
  value: string
  isOffered(time: string): boolean
  onPick(time: string): void
  className: string
}

function moveFocus(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
  // Otherwise the arrow would scroll the list as well.
  event.preventDefault()
  const next = event.key === 'ArrowDown' ? event.currentTarget.nextElementSibling : event.currentTarget.previousElementSibling
  if (next instanceof HTMLElement) next.focus()
}

function centre(option: HTMLElement | null) {
  const list = option?.parentElement
  // `offsetTop` counts from the list because the list is `relative`. An option 32 high at 600, in
  // a list 264 high, gives 600 - (264 - 32) / 2 = 484.
  if (option && list) list.scrollTop = option.offsetTop - (list.clientHeight - option.offsetHeight) / 2
}

/** The times of a day as a scrolling list, opened at the chosen one or at the start of the working day. */
export function TimePicker({ value, isOffered, onPick, className }: TimePickerProps) {
  const times = Array.from({ length: 48 }, (_, halfHour) => timeOfMinutes(halfHour * 30)).filter(isOffered)
  // Times compare as text. With the whole day on offer "15:10" leads to "15:30", and "23:45",
  // later than every entry, to the last one, "23:30".
  const nearest = times.find((time) => time >= (value || '09:00')) ?? times.at(-1)
  return (
    <div role="listbox" aria-label="시간" className={classes('relative overflow-y-auto p-1', className)}>
      {times.map((time) => (
        <button
          key={time}
          ref={time === nearest ? centre : undefined}
          type="button"
          role="option"
          aria-selected={time === value}
          tabIndex={time === nearest ? 0 : -1}
          onKeyDown={moveFocus}
          onClick={() => onPick(time)}
          className={classes(
            'block h-8 w-full whitespace-nowrap rounded-6 px-4 -outline-offset-2 narrow:h-11 narrow:text-[15px]',
            time === value ? 'bg-accent-tint font-semibold text-accent-ink' : 'hover:bg-hover',
          )}
        >
          {time}
        </button>
      ))}
    </div>
  )
}
