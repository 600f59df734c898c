import { classes } from '~/foundation/kit/classes'
import { colorForKey } from '~/foundation/kit/marks/key-color'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface TagChipProps {
  tag: string
  count: number
  active: boolean
  onClick(): void
}

/** The look of every chip in the tag row. */
export const chipLook = (active: boolean): string =>
  classes(
    'inline-flex h-6 shrink-0 items-center gap-1.5 rounded-full px-2 text-small transition-colors narrow:h-9 narrow:px-3',
    active ? 'bg-accent text-white' : 'bg-sheet text-soft shadow-[inset_0_0_0_1px_var(--color-line-strong)] hover:bg-hover',
  )

export function TagChip({ tag, count, active, onClick }: TagChipProps) {
  return (
    <button type="button" aria-pressed={active} {...tooltip(`${tag} · ${count}개`)} onClick={onClick} className={chipLook(active)}>
      <span className={classes('size-1.5 shrink-0 rounded-full', active ? 'bg-white' : colorForKey(tag).dot)} />
      <span className="max-w-25 truncate">{tag}</span>
      <span className={active ? undefined : 'text-muted'}>{count}</span>
    </button>
  )
}
