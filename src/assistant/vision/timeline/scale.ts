import { dayMs } from '~/foundation/dates/durations'
import { addDays, startOfDay, twoDigits } from '~/foundation/dates/local-days'
import { clamp } from '~/foundation/geometry/clamp'
import type { VisionItemSpan } from './spans'

/** The time that the chart covers, in milliseconds since the epoch. */
export interface TimelineRange {
  start: number
  end: number
  days: number
}

interface TimelineTick {
  t: number
  label: string
  major: boolean
}

/** All spans with a margin of 5 % at both sides; two weeks around today when there are none. */
export function visionTimelineRange(spans: readonly VisionItemSpan[], now: number): TimelineRange {
  if (spans.length === 0) return { start: now - 7 * dayMs, end: now + 7 * dayMs, days: 14 }
  const first = spans.reduce((earliest, { start }) => Math.min(earliest, start), Number.POSITIVE_INFINITY)
  const last = spans.reduce((latest, { end }) => Math.max(latest, end), Number.NEGATIVE_INFINITY)
  const margin = (last - first) * 0.05
  const [start, end] = [first - margin, last + margin]
  return { start, end, days: Math.round((end - start) / dayMs) }
}

/** Where a time lies in the range, from 0 to 1. */
export function timelineFraction(time: number, { start, end }: TimelineRange): number {
  return end > start ? clamp((time - start) / (end - start), 0, 1) : 0
}

interface TickStep {
  /** For ranges of at most so many days. */
  upTo: number
  days: number
  labelOf(date: Date): string
  isMajor(date: Date): boolean
}

const monthAndDay = (date: Date) => `${date.getMonth() + 1}/${date.getDate()}`
const isJanuary = (date: Date) => date.getMonth() === 0

const tickSteps: TickStep[] = [
  { upTo: 21, days: 1, labelOf: monthAndDay, isMajor: (date) => date.getDay() === 1 },
  { upTo: 90, days: 7, labelOf: monthAndDay, isMajor: (date) => date.getDate() <= 7 },
  {
    upTo: 365,
    days: 30,
    labelOf: (date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}`,
    isMajor: isJanuary,
  },
  {
    upTo: Number.POSITIVE_INFINITY,
    days: 90,
    labelOf: (date) => `${date.getFullYear()} Q${Math.floor(date.getMonth() / 3) + 1}`,
    isMajor: isJanuary,
  },
]

/** The first one is the midnight before the range, and is drawn at its edge. */
export function visionTimelineTicks(range: TimelineRange): TimelineTick[] {
  const step = tickSteps.find(({ upTo }) => range.days <= upTo)
  if (!step) return []
  const ticks: TimelineTick[] = []
  for (let date = startOfDay(range.start); date.getTime() <= range.end; date = addDays(date, step.days)) {
    ticks.push({ t: date.getTime(), label: step.labelOf(date), major: step.isMajor(date) })
  }
  return ticks
}

const lineRoom = 3
const labelRoom = (label: string) => label.length * 7 + 10

/** The ticks at their places in a chart of that width. Those that would touch the one before are left out, or only their labels. */
export function placeTicks(range: TimelineRange, chartWidth: number) {
  let lastLine = Number.NEGATIVE_INFINITY
  let labelEnd = Number.NEGATIVE_INFINITY
  return visionTimelineTicks(range).flatMap((tick) => {
    const x = timelineFraction(tick.t, range) * chartWidth
    if (x - lastLine < lineRoom) return []
    lastLine = x
    const hasRoom = x >= labelEnd
    if (hasRoom) labelEnd = x + labelRoom(tick.label)
    return { ...tick, x, hasRoom }
  })
}
