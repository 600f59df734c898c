/*
 * Lists the notices that wait for a signature and opens one in a dialog when its row is pressed. A
 * press fetches the details first, and the dialog appears once they are in state. Since several
 * fetches can overlap, a guard lets only the latest one set that state, and signing closes the
 * dialog only if it still shows the signed notice.
 */
import { FilePen, PenLine } from 'lucide-react'
import { useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { AckRequestDetail, PendingSignNotice } from '~/platform/bridge/tool-records/request-cards'
import { noticeOriginText, noticeToSign } from '~/requests/cards/signing/pending-notices'

/**
 * The dialog's module is imported dynamically, so its code stays out of the static imports of the
 * list.
 */
const SignNoticeDialog = onDemand(async () => (await import('~/requests/cards/signing/SignNoticeDialog')).SignNoticeDialog, 'dialog')

/** The notices that wait for the user's signature. */
export function SignRequestList({ items }: { items: PendingSignNotice[] }) {
  // Null means that no dialog is open.
  const [detail, setDetail] = useState<AckRequestDetail | null>(null)
  // Kept in state so that all presses share one guard; a new one at each render would not know of
  // earlier presses.
  const [guard] = useState(createStaleGuard)
  const open = async (id: string) => {
    // Must be taken before the await, in the order of the presses. If A and then B are pressed and
    // B answers first, the check for A fails and its late answer is dropped.
    const isLatest = guard.begin()
    const notice = await noticeToSign(id)
    if (isLatest()) setDetail(notice)
  }
  const close = () => setDetail(null)
  return (
    <div className="h-full overflow-y-auto">
      {items.length === 0 ? (
        <EmptyState
          icon={<FilePen size={20} />}
          title="확인·서명할 공지가 없습니다."
          description="필독 확인·서명 요청이 오면 여기에 모입니다."
        />
      ) : (
        <>
          <p className="px-5 pt-4 pb-2 text-muted text-small narrow:px-4">서명이 필요한 공지 {items.length}건</p>
          <ul>
            {items.map((item) => (
              <li key={item.id}>
                <SignRequestRow item={item} onOpen={() => void open(item.id)} />
              </li>
            ))}
          </ul>
        </>
      )}
      {detail !== null && (
        <SignNoticeDialog
          detail={detail}
          onClose={close}
          // Another notice may have been opened meanwhile.
          onSigned={() => setDetail((shown) => (shown === detail ? null : shown))}
        />
      )}
    </div>
  )
}

/**
 * Holds no state of its own: the whole row is the button, and the parent decides what opening
 * means.
 */
function SignRequestRow({ item, onOpen }: { item: PendingSignNotice; onOpen(): void }) {
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex min-h-14 w-full items-center gap-3 px-5 py-2 text-left transition-colors hover:bg-sunken active:bg-hover narrow:px-4"
    >
      <span className="grid size-8 shrink-0 place-items-center rounded-6 bg-violet-50 text-violet-600">
        <FilePen size={16} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-semibold text-ink">{item.title}</span>
        <span className="block truncate text-muted text-small">{noticeOriginText(item)}</span>
      </span>
      <span className="flex shrink-0 items-center gap-1.5 font-semibold text-accent-ink text-small">
        <PenLine size={14} aria-hidden /> 확인·서명
      </span>
    </button>
  )
}
