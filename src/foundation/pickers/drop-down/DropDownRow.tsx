import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import type { DropDownList } from './drop-down-list'

interface DropDownRowProps {
  list: Pick<DropDownList, 'id' | 'highlighted' | 'highlight'>
  /** Its place among the rows that the highlight walks over; without one it is reached by the pointer only. */
  index?: number
  isChosen?: boolean
  icon?: ReactNode
  /** After the text. */
  endElement?: ReactNode
  onChoose(): void
  children: ReactNode
}

/** One entry of a drop-down's list. */
export function DropDownRow({ list, index, isChosen = false, icon, endElement, onChoose, children }: DropDownRowProps) {
  const isHighlighted = index !== undefined && index === list.highlighted
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/useFocusableInteractive: the keys belong to the search field, which keeps the focus
    <div
      id={index === undefined ? undefined : `${list.id}${index}`}
      role="option"
      aria-selected={isChosen}
      onPointerMove={() => index !== undefined && !isHighlighted && list.highlight(index)}
      onClick={onChoose}
      className={classes(
        'flex min-h-8 cursor-pointer items-center gap-2 rounded-6 px-2 py-1 narrow:min-h-11 narrow:text-[15px]',
        isHighlighted ? 'bg-hover' : index === undefined && 'hover:bg-hover',
        isChosen ? 'font-semibold text-accent-ink' : 'text-body',
      )}
    >
      {icon && <span className={classes('shrink-0 *:[svg]:size-4', isChosen ? 'text-accent-ink' : 'text-faint')}>{icon}</span>}
      <span className="min-w-0 flex-1">{children}</span>
      {endElement}
    </div>
  )
}

/** Marks the chosen one where there is only one. */
export function ChosenDot() {
  return <span aria-hidden="true" className="mx-1 size-1.5 shrink-0 rounded-full bg-accent" />
}

export function DropDownHeading({ children }: { children: ReactNode }) {
  return <div className="px-2 pt-2 pb-1 font-semibold text-caption text-muted">{children}</div>
}

/** Stands where there is nothing to choose. */
export function DropDownNote({ children }: { children: ReactNode }) {
  return <p className="px-2 py-4 text-center text-muted">{children}</p>
}
