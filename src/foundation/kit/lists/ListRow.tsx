import { Children, type ComponentProps, Fragment, type ReactNode } from 'react'
import { classes } from '../classes'

interface ListRowProps extends Omit<ComponentProps<'button'>, 'title'> {
  active?: boolean
  startElement?: ReactNode
  title: ReactNode
  /** Short facts at the right; empty ones are left out. */
  metaElements?: readonly ReactNode[]
  endElement?: ReactNode
  /** The facts stand below the title, uncut. */
  twoLines?: boolean
}

/** One row of a list, pressed as a whole. */
export function ListRow(props: ListRowProps) {
  const { active = false, startElement, title, metaElements = [], endElement, twoLines = false, className, ...button } = props
  // Gives each element a key and drops what draws nothing.
  const facts = Children.toArray(metaElements)
  return (
    <button
      type="button"
      data-list-row
      {...button}
      className={classes(
        'mx-1.5 flex w-[calc(100%-12px)] items-center rounded-6 text-left -outline-offset-2 transition-colors narrow:text-[15px]',
        twoLines ? 'h-14 gap-3 px-3.5 narrow:px-2.5' : 'h-7.5 gap-2 px-2 narrow:h-11',
        active ? 'bg-accent-tint font-medium text-accent-ink' : 'text-soft hover:bg-hover active:bg-press',
        className,
      )}
    >
      {startElement}
      <span className={classes('flex min-w-0 flex-1', twoLines ? 'flex-col' : 'items-center gap-2')}>
        <span className="min-w-0 grow truncate">{title}</span>
        {facts.length > 0 && (
          <span className="flex shrink-0 items-center gap-1 font-normal text-muted text-small">
            {facts.map((fact, place) => (
              <Fragment key={typeof fact === 'object' && 'key' in fact ? fact.key : `${place}`}>
                {place > 0 && <span aria-hidden="true">•</span>}
                <span className={classes('truncate', !twoLines && 'max-w-[65px]')}>{fact}</span>
              </Fragment>
            ))}
          </span>
        )}
      </span>
      {endElement}
    </button>
  )
}
