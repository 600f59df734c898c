import type { ReactNode } from 'react'
import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'

interface MessageCardProps {
  /** Stands in the tile at the left; a picture fills it. */
  icon: ReactNode
  title: ReactNode
  detail?: ReactNode
  /** At the end of the title's line: what a click does, or how things stand. */
  endElement?: ReactNode
  /** Further lines below the title. */
  children?: ReactNode
  /** Controls of their own, which don't open the card. */
  footer?: ReactNode
  /** Makes the card one button. */
  onOpen?(): void
  /** Names the action. */
  tip?: string
  disabled?: boolean
  /** What the card is about is over. */
  ended?: boolean
}

/** Stands in a conversation for a thing that can be opened: a tile, a title, a detail, and the action at the right. */
export function MessageCard({ onOpen, tip, disabled = false, ended = false, footer, ...content }: MessageCardProps) {
  const look = 'flex w-full items-start gap-3 rounded-8 p-3 text-left'
  return (
    <div
      className={classes(
        'my-1 w-full max-w-100 rounded-8 border bg-sheet text-base',
        onOpen && !disabled && !ended ? 'border-line-strong' : 'border-line',
        ended && 'opacity-60',
      )}
    >
      {onOpen ? (
        <button
          type="button"
          {...tooltip(tip)}
          disabled={disabled || ended}
          onClick={onOpen}
          className={classes(look, 'transition-colors enabled:hover:bg-hover enabled:active:bg-press disabled:cursor-default')}
        >
          <CardContent {...content} />
        </button>
      ) : (
        <div className={look}>
          <CardContent {...content} />
        </div>
      )}
      {footer && <div className="px-3 pb-3">{footer}</div>}
    </div>
  )
}

/** Spans, since a button may hold no blocks. */
function CardContent({
  icon,
  title,
  detail,
  endElement,
  children,
}: Pick<MessageCardProps, 'icon' | 'title' | 'detail' | 'endElement' | 'children'>) {
  return (
    <>
      <span className="grid size-9 shrink-0 place-items-center overflow-hidden rounded-6 bg-indigo-50 text-indigo-600">{icon}</span>
      <span className="block min-w-0 flex-1">
        <span className="flex items-start gap-2">
          <span className="min-w-0 flex-1 truncate font-semibold text-ink">{title}</span>
          {endElement && <span className="flex h-5 shrink-0 items-center gap-2 font-semibold text-small text-soft">{endElement}</span>}
        </span>
        {detail && <span className="block truncate text-small text-soft">{detail}</span>}
        {children}
      </span>
    </>
  )
}

/** What a click on the card does, beside its title. */
export function CardAction({ icon, children }: { icon?: ReactNode; children: ReactNode }) {
  return (
    <span className="flex items-center gap-1 text-accent-ink">
      {icon}
      {children}
    </span>
  )
}
