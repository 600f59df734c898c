/*
 * Offers a button that fires the morning briefing by hand and reports how it went. useAction runs
 * the sending and supplies the busy state; the outcome is kept in local state, where it replaces
 * the button's icon for two seconds, and is also sent out as a notification.
 */
import { Check, Send, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { fireMorningBriefing } from '../briefing/briefing'

type Outcome = 'done' | 'failed'

const outcomeShownMs = 2000
const outcomeIcons = { done: <Check size={14} />, failed: <X size={14} /> }

/** Sends today's briefing now, whatever the settings say. */
export function TestBriefing({ ctx }: { ctx: PluginContext }) {
  const [outcome, setOutcome] = useState<Outcome>()
  // The cleanup stops the timer when the outcome changes or the component goes away, so an old
  // timer cannot clear a newer outcome early.
  useEffect(() => {
    if (!outcome) return
    const timer = setTimeout(() => setOutcome(undefined), outcomeShownMs)
    return () => clearTimeout(timer)
  }, [outcome])

  const send = useAction(
    async () => {
      // A briefing that does not fire is a normal result with a reason, shown as a warning. A
      // thrown error skips these lines and ends in onFailure.
      const { fired, reason = 'unknown' } = await fireMorningBriefing(ctx, true)
      setOutcome(fired ? 'done' : 'failed')
      if (fired) ctx.notify('briefing 발송됨', 'success')
      else ctx.notify(`briefing 미발화: ${reason}`, 'warn')
    },
    {
      onFailure: (failure) => {
        setOutcome('failed')
        ctx.notify(`briefing 실패: ${errorMessage(failure)}`, 'error')
      },
    },
  )
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <Button busy={send.isBusy} icon={outcome ? outcomeIcons[outcome] : <Send size={14} />} onClick={() => void send.run()}>
        {send.isBusy ? '발송 중…' : '지금 보내기 (테스트)'}
      </Button>
      <span className="text-muted text-small">현재 시각·dedup 무시하고 즉시 한 번 발화.</span>
    </div>
  )
}
