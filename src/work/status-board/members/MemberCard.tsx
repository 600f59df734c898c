/*
 * Shows one member's day as a card that opens the member's details when clicked. `MemberCard`
 * resolves the name and sets the frame, then leaves the state chips, ace marks and text of the day
 * to the helpers below it. Each of them looks at the same entry, and departure is tested first
 * wherever it matters, so it outranks leave and status. The card keeps no state: opening and
 * editing are passed to the caller.
 */
import { Crown, Pencil, Star } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { DailyAce, StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { Ago, EntryLines, EventLines, LeaveLine, SourceChip } from './EntryPieces'
import { departureDateText, noDepartment } from './labels'
import { hasDeparted } from './member-list'

/**
 * Further events are only counted on the card.
 */
const eventsShown = 2

interface MemberCardProps {
  entry: StatusBoardEntry
  isMe: boolean
  /** The day's ace, when it is this member. */
  ace: DailyAce | null
  onOpen(entry: StatusBoardEntry): void
  /**
   * The edit button is there only when this is given; `isMe` alone doesn't bring it up.
   */
  onEdit?(): void
}

/** Cards that hardly count are paled by edge and ground: less opacity would make their words too faint to read. */
function frameOf(entry: StatusBoardEntry, isWinner: boolean, isMe: boolean): string {
  // The first match wins, so the order is the ranking. A departed member keeps the pale frame even
  // as the ace, and one's own card is framed as such even while nothing has been shared.
  if (hasDeparted(entry)) return 'border-line bg-sunken'
  if (isWinner) return 'border-amber-300 shadow-[0_4px_16px_-6px_var(--color-amber-400)] ring-1 ring-amber-300'
  if (isMe) return 'border-accent-focus ring-1 ring-accent-line'
  return entry.status === 'missing' ? 'border-well' : 'border-line-strong'
}

export function MemberCard({ entry, isMe, ace, onOpen, onEdit }: MemberCardProps) {
  const name = useDisplayName(entry.user_tag, entry.display_name)
  // With 5 events this is 3, shown as "+3". With 1 it is -1, which is why the line below the
  // events tests for more than 0.
  const moreEvents = entry.important_events.length - eventsShown
  // The article is `relative` so that the open button's stretched `after:` layer is bounded by the
  // card. The edit button is a sibling of that button because buttons can't be nested. For the
  // ace, `overflow-clip` cuts the slanted ribbon off at the card's edge and `pr-11` keeps the
  // header out from under it.
  return (
    <article
      aria-label={name}
      className={classes(
        'relative space-y-2 rounded-8 border p-3 hover:bg-sunken',
        frameOf(entry, ace !== null, isMe),
        ace && 'overflow-clip bg-linear-to-b from-amber-100/80 via-amber-50/50 to-transparent',
      )}
    >
      <div className={classes('flex items-start gap-1', ace && 'pr-11')}>
        {/* The button reaches over the whole card. */}
        <button
          type="button"
          onClick={() => onOpen(entry)}
          className="flex min-w-0 flex-1 flex-wrap items-start justify-between gap-1.5 text-left outline-none after:absolute after:inset-0 after:rounded-8 after:outline-accent after:-outline-offset-2 focus-visible:after:outline-2"
        >
          <span className="flex min-w-0 items-center gap-2">
            <ProfileAvatar tag={entry.user_tag} display={entry.display_name} clickable={false} />
            <span className="min-w-0">
              <span className="flex items-center gap-1">
                {ace && <Crown size={14} className="text-amber-600" />}
                <span className="truncate-clip font-semibold text-ink">{name}</span>
                {isMe && <Tag tone="indigo">나</Tag>}
                {entry.is_lead && <Tag>리드</Tag>}
              </span>
              <span className="truncate-clip block text-muted text-small">{entry.department ?? noDepartment}</span>
            </span>
          </span>
          <span className="flex gap-1">
            <StateChips entry={entry} />
          </span>
        </button>
        {onEdit && (
          <IconButton label="내 오늘의 업무 수정" size="small" className="-mt-0.75 -mr-1" onClick={onEdit}>
            <Pencil />
          </IconButton>
        )}
      </div>
      {ace && <AceMarks ace={ace} />}
      <div className="min-h-10 space-y-1">
        <Day entry={entry} isMe={isMe} />
      </div>
      {entry.important_events.length > 0 && (
        <div className="space-y-0.5 border-line border-t pt-2">
          <EventLines events={entry.important_events.slice(0, eventsShown)} />
          {moreEvents > 0 && <p className="text-muted text-small">+{moreEvents} 중요 일정</p>}
        </div>
      )}
      {entry.status === 'posted' && entry.updated_at && (
        <p className="text-right text-caption text-muted">
          <Ago time={entry.updated_at} /> 공유
        </p>
      )}
    </article>
  )
}

function StateChips({ entry }: { entry: StatusBoardEntry }) {
  // Replaces the other chips: leave and source say nothing useful about someone who has left.
  if (hasDeparted(entry)) return <Tag>퇴사</Tag>
  // The leave tag is raised with `z-1` above the open button's layer, which would otherwise take
  // the pointer and keep its tooltip from showing.
  return (
    <>
      {entry.leave && (
        <Tag colors="border-teal-200 bg-teal-50 text-teal-700" className="relative z-1" {...tooltip(entry.leave.label)}>
          휴가
        </Tag>
      )}
      <SourceChip entry={entry} />
    </>
  )
}

/**
 * The ribbon lets the pointer through, so the card can still be clicked there. Title and reason
 * are independent, and either may be absent.
 */
function AceMarks({ ace }: { ace: DailyAce }) {
  return (
    <>
      <span className="pointer-events-none absolute top-4.5 -right-7.5 w-28 rotate-45 bg-amber-300 text-center text-amber-950 text-micro">
        오늘의 에이스
      </span>
      {ace.title && (
        <Tag tone="amber" className="max-w-full">
          <Star size={12} />
          <span className="truncate-clip">{ace.title}</span>
        </Tag>
      )}
      {ace.reason && <p className="text-amber-800 text-small">“{ace.reason}”</p>}
    </>
  )
}

/**
 * Picks one of three texts: departed, nothing shared, or the day itself. The order matters, since
 * a departed member may well have the status 'missing' too.
 */
function Day({ entry, isMe }: { entry: StatusBoardEntry; isMe: boolean }) {
  if (hasDeparted(entry)) {
    // `filter(Boolean)` drops an empty departure date, so the sentence then stands without a
    // trailing " · ".
    return <p className="text-muted">{['퇴사한 구성원입니다', departureDateText(entry.departed_at)].filter(Boolean).join(' · ')}</p>
  }
  // A member on leave is not told off for sharing nothing: that case goes on to the leave line
  // below.
  if (entry.status === 'missing' && !entry.leave) {
    return <p className="text-muted italic">아직 오늘 업무를 공유하지 않았습니다.{isMe && ' 우측 상단 수정으로 기록하세요.'}</p>
  }
  // Leave and texts can appear together. An 'auto' entry is muted to set it apart from one the
  // member wrote.
  return (
    <>
      {entry.leave && <LeaveLine text={`오늘 휴가 · ${entry.leave.label}`} />}
      <EntryLines texts={entry} muted={entry.status === 'auto'} />
    </>
  )
}
