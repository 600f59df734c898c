/*
 * Renders the parts of a status entry as small marked lines: its source, written sections, leave,
 * events and age. The pieces hold no state and take plain values, so a card and a drawer can
 * combine them differently, with `muted` and `marksAllDay` as the switches between the two looks.
 * Written sections and leave share one line layout, which keeps their marks aligned.
 */
import { Star, TreePalm } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { type EntryTexts, writtenSections } from '../sections'
import { formatAgoDays, formatMonthDaySlash } from '../seoul-day'
import { sourceBadge } from './labels'

/* What a member's card and their drawer both show. */

export function SourceChip({ entry }: { entry: StatusBoardEntry }) {
  // One lookup gives the tone for both the tag and its dot, so the two can't disagree.
  const { label, tone } = sourceBadge(entry)
  return (
    <Tag tone={tone}>
      <StatusDot tone={tone} />
      {label}
    </Tag>
  )
}

function MemberCardLine({ mark, text, muted = false }: { mark: ReactNode; text: string; muted?: boolean }) {
  return (
    <p className="flex gap-1.5">
      <span className="flex h-5 items-center">{mark}</span>
      <span className={classes('min-w-0 whitespace-pre-wrap', muted && 'text-muted italic')}>{text}</span>
    </p>
  )
}

/** The texts that are written, each behind its mark. Blockers are never muted. */
export function EntryLines({ texts, muted = false }: { texts: EntryTexts; muted?: boolean }) {
  // Sections without text give no line, so an empty entry renders nothing at all. A caller that
  // wants a message in that case must add it.
  return writtenSections(texts).map(({ key, shortLabel, Icon, iconColor }) => (
    <MemberCardLine
      key={key}
      mark={<Icon size={14} role="img" aria-label={shortLabel} className={iconColor} />}
      text={texts[key]}
      muted={muted && key !== 'blockers'}
    />
  ))
}

export function LeaveLine({ text }: { text: string }) {
  return <MemberCardLine mark={<TreePalm size={14} className="text-teal-600" />} text={text} />
}

/**
 * The all-day tag needs both the caller's wish and the event's own flag; by default it is left
 * out.
 */
export function EventLines({ events, marksAllDay = false }: { events: StatusBoardEntry['important_events']; marksAllDay?: boolean }) {
  return events.map(({ title, date, all_day }, place) => (
    // Events have no id, and two may be alike.
    <p key={place} className="flex items-center gap-1.5 text-small">
      <Star size={14} className="text-amber-500" />
      <span className="truncate-clip flex-1">{title}</span>
      {marksAllDay && all_day && <Tag>종일</Tag>}
      <span className="shrink-0 text-muted">{formatMonthDaySlash(date)}</span>
    </p>
  ))
}

/**
 * A component rather than a helper, because it uses a hook: this way it can stand inside
 * conditions and `map` callbacks. A null time is handed on to the formatter.
 */
export function Ago({ time }: { time: string | null }) {
  return useTimeText(() => formatAgoDays(time))
}
