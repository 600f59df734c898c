import { CircleCheck, CircleX, Clock, Copy, type LucideIcon, Play, Send, SkipForward, Zap } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import type { ScenarioRunMode } from '../scenario'
import { type ScenarioRunSnapshot, summarizeStepStatuses } from '../snapshot'
import { VerdictBadge } from '../VerdictBadge'

export interface RunResultProps {
  snapshot: ScenarioRunSnapshot
  /** The report belongs to the screen that started the run. */
  hasReport: boolean
  isBusy: boolean
  onCopy(): void
  /** Missing where the plugin may not post. */
  onPublish?(): Promise<void>
  onRerun(runMode: ScenarioRunMode): void
}

export function RunResult({ snapshot, hasReport, isBusy, onCopy, onPublish, onRerun }: RunResultProps) {
  const { passed, failed, skipped, timedout } = summarizeStepStatuses(snapshot.steps)
  const publish = useAction(() => onPublish?.())
  return (
    <section aria-label="실행 결과" className="rounded-8 border border-line p-4">
      <header className="flex flex-wrap items-center gap-2">
        <h3 className="font-semibold text-ink text-reading">실행 결과</h3>
        <VerdictBadge verdict={snapshot.verdict} />
        <span className="ml-auto flex gap-2">
          <Button variant="plain" icon={<Copy size={14} />} disabled={!hasReport} onClick={onCopy}>
            리포트 복사
          </Button>
          {onPublish && (
            <Button
              variant="plain"
              icon={<Send size={14} />}
              disabled={!hasReport}
              busy={publish.isBusy}
              onClick={() => void publish.run()}
            >
              채널 게시
            </Button>
          )}
        </span>
      </header>
      <dl className="my-4 grid @xl:grid-cols-4 grid-cols-2 gap-3">
        <ResultCounter Icon={CircleCheck} color="text-emerald-600" label="통과" count={passed} />
        <ResultCounter Icon={CircleX} color="text-rose-600" label="실패" count={failed} />
        <ResultCounter Icon={SkipForward} color="text-faint" label="건너뜀" count={skipped} />
        <ResultCounter Icon={Clock} color="text-amber-600" label="시간초과" count={timedout} />
      </dl>
      <footer className="flex justify-end gap-2">
        <Button icon={<Zap size={14} />} disabled={isBusy} onClick={() => onRerun('auto')}>
          다시(자동)
        </Button>
        <Button icon={<Play size={14} />} disabled={isBusy} onClick={() => onRerun('interactive')}>
          다시(인터랙티브)
        </Button>
      </footer>
    </section>
  )
}

interface ResultCounterProps {
  Icon: LucideIcon
  color: string
  label: string
  count: number
}

function ResultCounter({ Icon, color, label, count }: ResultCounterProps) {
  return (
    <div className="flex items-center gap-2 rounded-8 bg-sunken px-3 py-2">
      <Icon size={16} className={color} />
      <dt className="text-soft">{label}</dt>
      <dd className="ml-auto font-semibold text-ink">{count}</dd>
    </div>
  )
}
