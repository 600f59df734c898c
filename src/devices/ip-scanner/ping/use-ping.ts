import { useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useAction } from '~/foundation/async/use-action'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { type PingResult, type PingTick, scannerEvents, scannerService } from '../scanner-service'

interface Series {
  isRunning: boolean
  ticks: PingTick[]
  result: PingResult | null
}

/** The latest series of pings. It goes on at the host until that has answered, also when the user has stopped waiting. */
export function usePing({ notify }: PluginContext) {
  const [series, setSeries] = useState<Series>({ isRunning: false, ticks: [], result: null })
  const [answers] = useState(createStaleGuard)
  useSubscription(scannerEvents.onPingTick, (tick) => setSeries(({ ticks, ...rest }) => ({ ...rest, ticks: [...ticks, tick] })))

  async function start(target: string, count: number, intervalMs: number): Promise<void> {
    const host = target.trim()
    if (!host || series.isRunning) return
    const isLatest = answers.begin()
    setSeries({ isRunning: true, ticks: [], result: null })
    const [outcome] = await Promise.allSettled([scannerService.ping(host, count, intervalMs)])
    if (!isLatest()) return
    const result = outcome.status === 'fulfilled' ? outcome.value : null
    setSeries(({ ticks }) => ({ isRunning: false, ticks, result }))
    if (outcome.status === 'rejected') notify(`핑 실패: ${errorMessage(outcome.reason)}`, 'error')
  }

  const stop = useAction(async () => {
    await scannerService.stopPing()
    setSeries((current) => ({ ...current, isRunning: false }))
  })
  return { ...series, start, stop: stop.run }
}
