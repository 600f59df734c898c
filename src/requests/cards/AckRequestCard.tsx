import { FilePen, ListChecks } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { AckRequestPayload } from '~/platform/bridge/card-records'
import { RequestCard } from './RequestCard'

/** Asks people of a channel to read a notice and sign it, as the request stood when it was posted. */
export function AckRequestCard({ ackRequest }: { ackRequest: AckRequestPayload }) {
  const { title, status, due_at, required_count = 0 } = ackRequest
  return (
    <RequestCard
      icon={<FilePen size={18} />}
      title={title}
      audience={`필독·서명 · 대상 ${required_count}명`}
      closed={status === 'closed'}
      dueAt={due_at}
    >
      <Button size="small" className="flex-1" onClick={notYetBuilt}>
        <ListChecks size={14} />
        확인 현황
      </Button>
    </RequestCard>
  )
}
