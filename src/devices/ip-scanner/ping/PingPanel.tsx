import { Activity, Play, Square } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { PingBars } from './PingBars'
import { PingStatTile } from './PingStatTile'
import { lossPercent } from './ping-figures'
import { usePing } from './use-ping'

const counts = { min: 1, max: 200 }
const intervals = { min: 100, max: 5000 }

export function PingPanel({ context }: { context: PluginContext }) {
  const { isRunning, ticks, result, start, stop } = usePing(context)
  const [target, setTarget] = useState('')
  const [count, setCount] = useState(10)
  const [interval, setInterval] = useState(1000)

  const begin = useAction(() => {
    requireReadFields()
    void start(target, count, interval)
  })
  const received = ticks.filter(({ alive }) => alive).length
  const loss = lossPercent(result ?? { sent: ticks.length, received })
  return (
    <div className="flex h-full min-h-0 flex-col gap-4 overflow-y-auto px-5 py-4">
      <div className="flex flex-wrap items-center gap-2">
        <TextField
          aria-label="대상 호스트"
          placeholder="대상 호스트 (예: 192.168.1.1 또는 example.com)"
          className="max-w-90 grow font-mono"
          value={target}
          onChange={(event) => setTarget(event.target.value)}
          onKeyDown={(event) => isEnter(event) && void begin.run()}
        />
        <div className="w-20" {...tooltip('횟수')}>
          <NumberField aria-label="횟수" {...counts} value={count} onChange={(value) => setCount(value ?? counts.min)} />
        </div>
        <div className="w-28" {...tooltip('간격 (ms)')}>
          <NumberField
            aria-label="간격 (ms)"
            unit="ms"
            step={100}
            {...intervals}
            value={interval}
            onChange={(value) => setInterval(value ?? intervals.min)}
          />
        </div>
        {isRunning ? (
          <Button icon={<Square size={14} />} onClick={() => void stop()}>
            중지
          </Button>
        ) : (
          <Button variant="primary" icon={<Play size={14} />} disabled={!target.trim()} onClick={() => void begin.run()}>
            시작
          </Button>
        )}
      </div>
      {(isRunning || result) && (
        <dl className="grid grid-cols-5 gap-3">
          <PingStatTile label="전송" value={isRunning ? ticks.length : (result?.sent ?? 0)} />
          <PingStatTile label="수신" value={received} />
          <PingStatTile label="손실" value={`${loss}%`} isWarning={loss > 0} />
          <PingStatTile label="평균" value={result?.avg ? `${result.avg}ms` : '—'} />
          <PingStatTile label="최소/최대" value={result ? `${result.min ?? '—'} / ${result.max ?? '—'}` : '—'} />
        </dl>
      )}
      {ticks.length > 0 && <PingBars ticks={ticks} />}
      {ticks.length === 0 && !isRunning && !result && (
        <EmptyState
          icon={<Activity size={20} />}
          title="대상 호스트를 입력하고 [시작] 을 누르세요."
          description="연속 ping 으로 응답·손실율·RTT 분포를 확인합니다."
        />
      )}
    </div>
  )
}
