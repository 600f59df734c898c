import { Children, type ComponentProps, Fragment, type ReactNode } from 'react'
import { classes } from '../classes'

interface ListRowProps extends Omit<ComponentProps<'button'>, 'title'> {
  active?: boolean
  startElement?: ReactNode
  title: ReactNode
  /** Short facts at the right; empty ones are left out. */
  metaElements?: readonly ReactNode[]
  endElement?: ReactNode
}

/** One row of a list, pressed as a whole. */
export function ListRow({ active = false, startElement, title, metaElements = [], endElement, className, ...button }: ListRowProps) {
  // Gives each element a key and drops what renders nothing.
  const facts = Children.toArray(metaElements)
  return (
    <button
      type="button"
      {...button}
      className={classes(
        'mx-1.5 flex h-7.5 w-[calc(100%-12px)] items-center gap-2 rounded-6 px-2 text-left transition-colors narrow:h-11 narrow:text-[15px]',
        active ? 'bg-accent-tint font-medium text-accent-ink' : 'text-soft hover:bg-hover active:bg-press',
        className,
      )}
    >
      {startElement}
      <span className="min-w-0 flex-1 truncate">{title}</span>
      {facts.length > 0 && (
        <span className="flex shrink-0 items-center gap-1 text-muted text-small">
          {facts.map((fact, place) => (
            <Fragment key={typeof fact === 'object' && 'key' in fact ? fact.key : `${place}`}>
              {place > 0 && <span aria-hidden="true">•</span>}
              <span className="max-w-[65px] truncate">{fact}</span>
            </Fragment>
          ))}
        </span>
      )}
      {endElement}
    </button>
  )
}
