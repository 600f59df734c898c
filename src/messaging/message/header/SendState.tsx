import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MessageRecord } from '~/platform/bridge/records'

/** Behind the time of a message of mine that the server does not have. */
export function SendState({ message }: { message: MessageRecord }) {
  return (
    <>
      {message.pending && (
        <span className="inline-flex shrink-0 items-center gap-1 text-muted text-small">
          <Spinner size={12} />
          전송 중…
        </span>
      )}
      {message.error && <span className="shrink-0 font-semibold text-rose-700 text-small">전송 실패</span>}
    </>
  )
}
