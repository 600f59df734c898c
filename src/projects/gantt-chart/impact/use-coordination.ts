import { useEffect, useRef, useState } from 'react'
import type { PluginContext } from '~/foundation/plugins/context'
import type { CoordinationResult, GanttFilter } from '../records'
import { coordinateGantt } from '../service'
import { useNotifiedAction } from '../use-notified-action'

export type Coordination = ReturnType<typeof useCoordination>

async function askForReport(filter: GanttFilter, persist: boolean): Promise<CoordinationResult> {
  const answer = await coordinateGantt(filter, persist)
  if (!answer.ok) throw new Error(answer.error || 'AI 조율 실패')
  return answer
}

/**
 * The last report that the model wrote, and the channel chosen for it. It belongs to the view around the panel, which is drawn
 * anew when a phone is turned. An answer can take a minute; once the panel is closed, nothing is said of it.
 */
export function useCoordination(ctx: PluginContext, filter: GanttFilter) {
  const [report, setReport] = useState<CoordinationResult>()
  const [channel, setChannel] = useState<string>()
  const [opening, setOpening] = useState(0)
  const latestOpening = useRef(0)
  useEffect(
    () => () => {
      latestOpening.current += 1
    },
    [],
  )

  const { run, busyKeys } = useNotifiedAction(
    ctx,
    async (askedIn: number, persist: boolean) => {
      const [answer] = await Promise.allSettled([askForReport(filter, persist)])
      if (askedIn !== latestOpening.current) return
      if (answer.status === 'rejected') throw answer.reason
      setReport(answer.value)
      if (persist) ctx.notify('조율안을 기록에 저장했습니다', 'success')
    },
    { keyOf: (askedIn) => String(askedIn) },
  )
  return {
    text: report?.text ?? '',
    model: report?.model,
    isRunning: busyKeys.includes(String(opening)),
    run: (persist: boolean) => run(opening, persist),
    channel,
    setChannel,
    /** With its panel. */
    close() {
      latestOpening.current += 1
      setOpening(latestOpening.current)
      setReport(undefined)
      setChannel(undefined)
    },
  }
}
