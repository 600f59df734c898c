/*
 * Shows a request to sign a notice as a card and opens its two dialogs, one for signing and one
 * for the roster. The card starts with the figures of its payload and goes over to the loaded
 * detail, which is refreshed when a change to this request is announced. Both buttons run `show`,
 * which fetches the detail again before it opens anything, and the dialogs are drawn from that
 * same detail.
 */
import { Check, FilePen, ListChecks, PenLine } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { toast } from '~/foundation/toast/toast'
import type { AckRequestPayload } from '~/platform/bridge/card-records'
import { OwnState, RequestCard } from '../RequestCard'
import { getAckRequest, noticeChanged } from '../service'
import { maySign, signingProgress } from './signatures'

const AckRosterPanel = onDemand(async () => (await import('./AckRosterPanel')).AckRosterPanel, 'dialog')
const SignNoticeDialog = onDemand(async () => (await import('../signing/SignNoticeDialog')).SignNoticeDialog, 'dialog')

type Dialog = 'sign' | 'roster'

/** Asks people of a conversation to read a notice and sign it, and shows how many have. */
export function AckRequestCard({ ackRequest }: { ackRequest: AckRequestPayload }) {
  const { request_id, title, status, due_at, required_count = 0 } = ackRequest
  const { data: detail, reload, refresh, setData } = useLoad(request_id, getAckRequest)
  useSubscription(noticeChanged.listen, (id) => id === request_id && refresh())
  const [open, setOpen] = useState<Dialog | null>(null)
  // `open` is set after the fetch, so this remembers which button was pressed in the meantime.
  const [asked, setAsked] = useState<Dialog>()
  const close = () => setOpen(null)

  // The card may have stood here for hours: others have signed, and the text may be another.
  const show = useAction(async (dialog: Dialog) => {
    setAsked(dialog)
    // If the fetch fails, a detail that is already here will do and the failure is dropped.
    // Without one there is nothing to show, so the failure goes on to `useAction`.
    const fresh = await getAckRequest(request_id).catch((failure: unknown) => (detail ? undefined : Promise.reject(failure)))
    if (fresh) setData(fresh)
    const known = fresh ?? detail
    // Signing is checked again with the fresh detail: a request closed in the meantime opens no
    // signing dialog, while the roster can still be looked at.
    if (known && (dialog === 'roster' || maySign(known))) setOpen(dialog)
  })
  // False while idle, otherwise the dialog asked for, so that just the pressed button looks busy.
  const opening = show.isBusy && asked
  const onSigned = () => {
    close()
    toast('확인·서명이 완료되었습니다', 'success')
  }

  // Until the detail is here, `required_count` stands in with nobody signed: 12 gives 0 / 12.
  // Later, 10 asked with 4 signed and 2 waived gives 4 / 8 and 50 percent. A total of 0 shows no
  // progress.
  const { total, signed, released, base, percent } = signingProgress(detail?.counts ?? { total: required_count, signed: 0, waived: 0 })
  const progressText = `서명 ${signed} / ${base}${released > 0 ? ` (퇴사 ${released} 제외)` : ''}`
  const signingIsNext = detail !== undefined && maySign(detail)
  return (
    <>
      <RequestCard
        icon={<FilePen size={18} />}
        title={title}
        audience={`필독·서명 · 대상 ${total}명`}
        closed={(detail?.status ?? status) === 'closed'}
        dueAt={due_at}
        progress={total > 0 ? { text: progressText, percent } : undefined}
      >
        <Button
          variant={signingIsNext ? 'secondary' : 'primary'}
          size="small"
          className={signingIsNext ? undefined : 'flex-1'}
          icon={<ListChecks size={14} />}
          busy={opening === 'roster'}
          onClick={() => void show.run('roster')}
        >
          확인 현황 ({signed}/{base})
        </Button>
        {signingIsNext && (
          <Button
            variant={detail.my_ack ? 'warning' : 'primary'}
            size="small"
            className="flex-1"
            icon={<PenLine size={14} />}
            busy={opening === 'sign'}
            onClick={() => void show.run('sign')}
          >
            {detail.my_ack ? '내용 변경 — 재서명' : '확인·서명'}
          </Button>
        )}
        {detail?.is_required && detail.my_ack?.content_valid && (
          <OwnState tone="done">
            <Check size={14} strokeWidth={2.5} /> 완료
          </OwnState>
        )}
      </RequestCard>
      {detail && open === 'sign' && <SignNoticeDialog detail={detail} onClose={close} onSigned={onSigned} />}
      {detail && open === 'roster' && (
        <AckRosterPanel requestId={request_id} detail={detail} onClose={close} onChange={() => void reload()} />
      )}
    </>
  )
}
