/*
 * Loads the channels and sends the report on the findings to the chosen one, with the AI text
 * added if there is any. The choice is kept in `coordination` rather than here, so it survives
 * when the panel is drawn anew and is cleared when the panel is closed.
 */
import { Send } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import type { PluginContext } from '~/foundation/plugins/context'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import type { ImpactFinding } from '../records'
import { listChannelsForPortal } from '../service'
import { useNotifiedAction } from '../use-notified-action'
import { buildImpactReport, sendImpactReport } from './impact-report'
import type { Coordination } from './use-coordination'

interface SendReportFormProps {
  ctx: PluginContext
  findings: ImpactFinding[]
  coordination: Coordination
}

export function SendReportForm({ ctx, findings, coordination: { text, channel, setChannel } }: SendReportFormProps) {
  const load = useLoad('channels', listChannelsForPortal)
  // There is no data until the channels have arrived; the empty list lets the form be drawn
  // meanwhile.
  const channels = load.data ?? []
  const slugOfNamesake = tellChannelsApart(channels)
  // No choice becomes an empty text, which selects the placeholder option and disables the button.
  // Once a channel is chosen the placeholder is no longer offered, so the choice can be changed
  // but not emptied.
  const slug = channel ?? ''
  // The report is built at the moment of sending, from the findings and the AI text that this
  // render was given.
  const send = useNotifiedAction(ctx, () => sendImpactReport(ctx, slug, buildImpactReport(findings, text)))
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-end gap-2">
      {load.error !== undefined && (
        <div className="col-span-2">
          <LoadFailure load={load} />
        </div>
      )}
      <SelectField
        label={text ? '분석 리포트 + AI 조율안을 채널로 보내기' : '분석 리포트를 채널로 보내기'}
        value={slug}
        onChange={(event) => setChannel(event.target.value)}
      >
        {!slug && <option value="">{channels.length === 0 ? '채널 없음' : '채널을 선택하세요'}</option>}
        {channels.map((known) => (
          <option key={known.slug} value={known.slug}>
            #{withKey(known.name, slugOfNamesake(known))}
          </option>
        ))}
      </SelectField>
      <Button variant="secondary" icon={<Send size={14} />} busy={send.isBusy} disabled={!slug} onClick={() => void send.run()}>
        보내기
      </Button>
    </div>
  )
}
