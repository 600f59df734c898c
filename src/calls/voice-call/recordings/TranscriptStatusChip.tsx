import { Spinner } from '~/foundation/kit/states/Spinner'
import type { TranscriptStatus } from '~/platform/bridge/tool-records/call-recordings'

/** How far a recording's transcript is, behind the other facts of its row. */
export function TranscriptStatusChip({ status }: { status: TranscriptStatus }) {
  if (status === 'done') return <span className="text-emerald-700">· 완료</span>
  if (status === 'failed') return <span className="text-rose-700">· 실패</span>
  return (
    <span className="inline-flex items-center gap-1 text-amber-700">
      · <Spinner size={10} /> 처리 중
    </span>
  )
}
