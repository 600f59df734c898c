import { startOfDay } from '~/foundation/dates/local-days'

/* The board's axis is my own day. A position on it is a percentage: 0 is 00:00, 100 the next midnight. */

const minutesInDay = 1440

export function positionOf(instant: number): number {
  const date = new Date(instant)
  return ((date.getHours() * 60 + date.getMinutes()) / minutesInDay) * 100
}

/** By the clock on the wall, as the cells are, also on a day when it is put forward or back. */
export function instantAt(position: number, day: number): number {
  return startOfDay(day).setMinutes(Math.round((position * minutesInDay) / 100))
}
