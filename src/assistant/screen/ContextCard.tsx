/*
 * Shows above the chat what the assistant is about, with a button to pin it there or let it follow
 * the user again. It keeps no state: the view and the pin come from the owner, and a press only
 * calls back. Without a view a hint takes the card's place.
 */
import { CalendarDays, Hash, Mail, Pin, Sparkles } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { AssistantView } from './assistant-view'

interface ContextCardProps {
  /** None while nothing is in view that the assistant could be about. */
  view: AssistantView | undefined
  /**
   * Adds a spinner beside the subtitle while the view stays readable. Without a view it has no
   * effect.
   */
  isResolving: boolean
  isPinned: boolean
  /**
   * One callback for both directions; the owner works out the new state.
   */
  onTogglePin(): void
}

/**
 * Keyed by the kind of view, so a new kind needs an icon here before the card can show it.
 */
const icons = { mail: Mail, channel: Hash, calendar: CalendarDays }

/** Says what the assistant is about, and whether it goes on following the user. */
export function ContextCard({ view, isResolving, isPinned, onTogglePin }: ContextCardProps) {
  // There is no pin button in this state, as there is nothing to hold on to.
  if (!view) {
    return (
      <div className="shrink-0 border-line border-b">
        <p className="mx-auto flex max-w-180 items-center gap-2 px-4 py-2.5 text-muted text-small">
          <Sparkles size={16} className="shrink-0 text-faint" />
          메일이나 채널을 보면 여기에 표시됩니다
        </p>
      </div>
    )
  }
  const Icon = icons[view.kind]
  return (
    <section aria-label="보고 있는 내용" className="shrink-0 border-line border-b">
      <div className="mx-auto max-w-180 px-4 py-2">
        <div className="flex items-center gap-2 text-muted text-small">
          <Icon size={14} className="shrink-0 text-accent" />
          <span className="truncate">{view.subtitle}</span>
          {isResolving && <Spinner size={12} />}
          <button
            type="button"
            aria-pressed={isPinned}
            {...tooltip(isPinned ? '고정 해제(현재 위치 따라가기)' : '여기에 고정')}
            onClick={onTogglePin}
            className={classes(
              'ml-auto inline-flex h-6 shrink-0 items-center gap-1 rounded-6 px-2 font-medium transition-colors narrow:h-9',
              isPinned ? 'bg-accent-tint text-accent-ink' : 'text-soft hover:bg-hover',
            )}
          >
            <Pin size={12} />
            {isPinned ? '고정됨' : '따라가는 중'}
          </button>
        </div>
        <p className="truncate font-semibold text-ink text-reading" {...tooltip(view.title)}>
          {view.title}
        </p>
      </div>
    </section>
  )
}
