import { classes } from '~/foundation/kit/classes'
import type { MessageRecord } from '~/platform/bridge/records'

// Where a long press opens the row's tools, it selects no text.
const base =
  'group/message relative flex gap-3 px-5 py-[3px] text-reading focus-visible:-outline-offset-2 narrow:px-4 narrow:text-[15px] narrow:leading-[23px] pointer-coarse:select-none'

/** A border, so that neither the highlight nor the marker reaches into the gap above a new group. */
const gapAbove = 'border-t-12 border-transparent bg-clip-padding'

/** The bar at the row's left edge: mine to read, or important and still so once read. */
function marker({ priority, read }: MessageRecord): string | false {
  if (priority === 'high') {
    return read ? 'shadow-[inset_3px_0_--alpha(var(--color-rose-600)/50%)]' : 'shadow-[inset_3px_0_var(--color-rose-600)]'
  }
  return !read && 'shadow-[inset_3px_0_var(--color-accent)]'
}

function background({ priority, error }: MessageRecord, found: boolean): string {
  if (found) return 'bg-amber-50'
  if (priority === 'high') return 'bg-rose-50/60 pointed:bg-rose-50'
  return error ? 'bg-rose-50/60' : 'pointed:bg-sunken'
}

interface RowState {
  compact: boolean
  arrived: boolean
  /** The search stands on its card. */
  found: boolean
}

export function rowClasses(message: MessageRecord, { compact, arrived, found }: RowState): string {
  return classes(
    base,
    !compact && gapAbove,
    marker(message),
    background(message, found),
    message.pending && 'opacity-60',
    arrived && 'animate-row-in',
  )
}
