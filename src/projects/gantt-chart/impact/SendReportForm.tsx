import { Send } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import type { PluginContext } from '~/foundation/plugins/context'
import { listChannelsForPortal } from '../client'
import type { ImpactFinding } from '../records'
import { useNotifiedAction } from '../use-notified-action'
import { buildImpactReport, sendImpactReport } from './impact-report'

export function SendReportForm({ ctx, findings, coordination }: { ctx: PluginContext; findings: ImpactFinding[]; coordination: string }) {
  const channels = useLoad('channels', listChannelsForPortal).data ?? []
  const [chosen, setChosen] = useState<string>()
  const slug = chosen ?? channels[0]?.slug ?? ''
  const send = useNotifiedAction(ctx, () => sendImpactReport(ctx, slug, buildImpactReport(findings, coordination)))
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2">
      <SelectField
        label={`분석 리포트${coordination && ' + AI 조율안'}를 채널로 보내기`}
        value={slug}
        onChange={(event) => setChosen(event.target.value)}
      >
        {channels.length === 0 && <option value="">채널 없음</option>}
        {channels.map((channel) => (
          <option key={channel.slug} value={channel.slug}>
            #{channel.name}
          </option>
        ))}
      </SelectField>
      <Button variant="secondary" icon={<Send size={14} />} busy={send.isBusy} disabled={!slug} onClick={() => void send.run()}>
        보내기
      </Button>
    </div>
  )
}
