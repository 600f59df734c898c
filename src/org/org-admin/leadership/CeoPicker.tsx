/*
 * Shows who leads the organisation and, for those who may manage it, lets them appoint someone
 * else or end the appointment. Buttons and picker share one `post` object, so both send through
 * the same `write` and see the same busy flag. After the server has agreed, `write` shows the
 * notice and calls `reload`.
 */
import { Crown } from 'lucide-react'
import { useState } from 'react'
import type { IamPerson } from '../iam/records'
import { iamApi } from '../iam/service'
import { useWrites, type Write } from '../iam/use-writes'
import { AppointButtons, AppointPicker, PersonName } from '../pieces/people'

interface CeoPickerProps {
  ceo: IamPerson | null
  mayManage: boolean
  reload(): unknown
}

/**
 * Carries no `question`, so `write` sends it without asking first. A null tag takes the
 * appointment away.
 */
const appointCeo = (tag: string | null): Write => ({
  send: () => iamApi.setCeo(tag),
  done: tag ? '대표를 지정했습니다' : '대표 지정을 해제했습니다',
})

export function CeoPicker({ ceo, mayManage, reload }: CeoPickerProps) {
  const [isPicking, setPicking] = useState(false)
  const { write, isBusy } = useWrites(reload)
  // With nobody appointed, `holder` is an empty string, not null.
  const post = { holder: ceo?.user_tag ?? '', isBusy, onAppoint: (tag: string | null) => write(appointCeo(tag)) }
  return (
    <section aria-label="대표 (CEO)" className="space-y-2 rounded-8 border border-line p-3">
      <div className="flex items-center gap-1">
        <span className="mr-1.5 grid size-8 shrink-0 place-items-center rounded-6 bg-amber-50 text-amber-600">
          <Crown size={16} />
        </span>
        <div className="min-w-0 flex-1 text-muted">
          <h3 className="text-small">대표 (CEO)</h3>
          {ceo ? <PersonName tag={ceo.user_tag} name={ceo.display_name} /> : '미지정'}
        </div>
        {mayManage && !isPicking && <AppointButtons {...post} onEdit={() => setPicking(true)} />}
      </div>
      {isPicking && <AppointPicker {...post} placeholder="대표로 지정할 회원…" onClose={() => setPicking(false)} />}
    </section>
  )
}
