import { classes } from '~/foundation/kit/classes'
import type { CallHistoryEntry } from './database'
import { callEndReasonIcon, callEndReasonTone } from './end-reason'

const tints = {
  rose: 'bg-rose-50 text-rose-600',
  amber: 'bg-amber-50 text-amber-600',
  emerald: 'bg-emerald-50 text-emerald-600',
}

/** How a call went, at the head of its row; the words stand beside it. */
export function CallBadge({ call }: { call: CallHistoryEntry }) {
  return (
    <span aria-hidden="true" className={classes('grid size-8 shrink-0 place-items-center rounded-full', tints[callEndReasonTone(call)])}>
      {callEndReasonIcon(call)}
    </span>
  )
}
