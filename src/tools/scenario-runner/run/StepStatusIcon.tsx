import { CircleCheck, CircleDashed, CircleX, Clock, SkipForward } from 'lucide-react'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ScenarioStepStatus } from '../snapshot'

const marks = {
  pass: { Icon: CircleCheck, color: 'text-emerald-600', name: '통과' },
  fail: { Icon: CircleX, color: 'text-rose-600', name: '실패' },
  aborted: { Icon: CircleX, color: 'text-rose-600', name: '중단' },
  timeout: { Icon: Clock, color: 'text-amber-600', name: '시간초과' },
  skipped: { Icon: SkipForward, color: 'text-faint', name: '건너뜀' },
}

export function StepStatusIcon({ status, isCurrent }: { status: ScenarioStepStatus; isCurrent: boolean }) {
  if (status === 'running' || status === 'awaiting' || (status === 'idle' && isCurrent)) return <Spinner />
  if (status === 'idle') return <CircleDashed size={16} aria-label="대기" className="text-line-strong" />
  const { Icon, color, name } = marks[status]
  return <Icon size={16} aria-label={name} className={color} />
}
