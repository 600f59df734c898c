import { useState } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { deviceModel } from '~/foundation/server/device-model'

const progressPollMs = 400

export interface OnDeviceModel {
  /** Undefined until the host has answered, as is `cached`. */
  gpu: boolean | undefined
  /** The model's files are on this machine. */
  cached: boolean | undefined
  /** All that the host offers. */
  models: string[]
  phase: 'idle' | 'loading' | 'ready' | 'error'
  /** From 0 to 1, while loading. */
  progress: number
  progressText: string
  error: string | undefined
  load(): void
}

const readStatus = () => deviceModel.status().catch(() => null)

/** A host that can't answer one of the questions has no model. */
async function askHost(modelId: string) {
  const [hardware, cached, status] = await Promise.all([
    deviceModel.available().catch(() => null),
    deviceModel.isStored(modelId).catch(() => false),
    readStatus(),
  ])
  const { gpu = false, models = [] } = hardware ?? {}
  return { gpu, models, cached, loadedModel: status?.phase === 'ready' ? status.model : null }
}

/** Follows one model of the desktop host and loads it. While it is not active it asks nothing and keeps what it knows. */
export function useOnDeviceModel(modelId: string, isActive: boolean): OnDeviceModel {
  const host = useLoad(isActive ? modelId : null, askHost, { keepPrevious: true })
  const [triedModel, setTriedModel] = useState<string>()
  const preload = useAction(
    async () => {
      setTriedModel(modelId)
      await deviceModel.load(modelId)
      host.update((known) => ({ ...known, cached: true, loadedModel: modelId }))
    },
    { inline: true, keyOf: () => modelId },
  )
  const isLoading = preload.busyKeys.includes(modelId)
  const status = useLoad(isLoading ? modelId : null, readStatus)
  usePolling(status.refresh, isLoading ? progressPollMs : null)

  const error = triedModel === modelId ? preload.error : undefined
  const restingPhase = host.data?.loadedModel === modelId ? 'ready' : 'idle'
  return {
    gpu: host.data?.gpu,
    cached: host.data?.cached,
    models: host.data?.models ?? [],
    phase: isLoading ? 'loading' : error === undefined ? restingPhase : 'error',
    progress: status.data?.progress ?? 0,
    progressText: status.data?.text ?? '시작 중…',
    error,
    load: () => void preload.run(),
  }
}
