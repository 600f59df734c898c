import { useEffect, useEffectEvent, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { startVisionFileAgent, type VisionFileAgent } from '../agents/file-agent'
import { installVisionAgentApi } from '../agents/window-agent'
import { startBriefingTimer } from '../briefing/briefing'
import type { VisionSettingsRecord } from '../settings/settings'
import type { Roadmap } from './use-roadmap'

/** What runs beside the view, for as long as it is shown and the settings want it. Gives the file agent while it runs. */
export function useServices(ctx: PluginContext, settings: VisionSettingsRecord, roadmap: Roadmap): VisionFileAgent | undefined {
  useWindowAgent(ctx)
  useBriefing(ctx, settings)
  return useFileAgent(ctx, settings, roadmap)
}

function useWindowAgent(ctx: PluginContext) {
  const install = useEffectEvent(() => installVisionAgentApi(ctx))
  useEffect(() => install(), [])
}

function useBriefing(ctx: PluginContext, { briefingEnabled, briefingTime }: VisionSettingsRecord) {
  const start = useEffectEvent(() => startBriefingTimer(ctx))
  // Another time is looked at afresh, since it may be now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the timer reads the time by itself.
  useEffect(() => (briefingEnabled ? start() : undefined), [briefingEnabled, briefingTime])
}

/** The host serves one agent at a time, so that the next one is started only when the last has stopped. */
const inTurn = createTurns()

function useFileAgent(ctx: PluginContext, { fileAgentEnabled, fileAgentPollMs }: VisionSettingsRecord, roadmap: Roadmap) {
  const { projects, items, isLoading } = roadmap
  const [agent, setAgent] = useState<VisionFileAgent>()

  const start = useEffectEvent(async (isWanted: () => boolean) => {
    if (!isWanted()) return undefined
    try {
      const started = await startVisionFileAgent(ctx, { pollMs: fileAgentPollMs })
      if (isWanted()) {
        setAgent(started)
        ctx.notify(`File Agent 활성화 — ${started.baseDir}`, 'success')
      }
      return started
    } catch (failure) {
      if (isWanted()) ctx.notify(`File Agent 시작 실패: ${errorMessage(failure)}`, 'error')
      return undefined
    }
  })
  useEffect(() => {
    if (!fileAgentEnabled) return
    let isWanted = true
    const starting = inTurn(() => start(() => isWanted))
    return () => {
      isWanted = false
      setAgent(undefined)
      void inTurn(async () => (await starting)?.stop())
    }
  }, [fileAgentEnabled])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the agent reads the lists by itself when they have changed.
  useEffect(() => {
    if (!isLoading) void agent?.refresh()
  }, [agent, projects, items, isLoading])
  return agent
}
