import { pause } from '~/foundation/async/pacing/pause'
import { deviceModel } from '~/foundation/server/device-model'

export const webllmModelId = 'gemma-2-2b-it-q4f16_1-MLC'
/** Once. */
export const webllmDownloadSize = '약 1.5GB'
/** While the model is loaded. */
export const webllmMemoryNeed = '약 2GB 이상'

const progressPollMs = 500

/** Gets the host's own words and whole percents. */
export type LoadProgress = (text: string, percent: number) => void

interface ModelReadiness {
  ready: boolean
  /** Whether the model's files are on this machine; missing where the host can't say. */
  cached?: boolean
}

export async function checkWebllmModel(): Promise<ModelReadiness> {
  if (await deviceModel.isLoaded(webllmModelId)) return { ready: true, cached: true }
  const cached = await deviceModel.isStored(webllmModelId).catch(() => undefined)
  return { ready: false, cached }
}

/** Returns once the model is loaded, whichever window began to load it. */
export async function loadWebLlmModel(onProgress?: LoadProgress): Promise<void> {
  if (await deviceModel.isLoaded(webllmModelId)) return

  let hasSettled = false
  const load = Promise.allSettled([deviceModel.load(webllmModelId)]).then(([outcome]) => {
    hasSettled = true
    return outcome
  })
  while (!hasSettled) {
    await pause(progressPollMs)
    const status = await deviceModel.status().catch(() => null)
    if (!status) continue
    if (status.phase === 'error') throw new Error(status.error || 'WebLLM 로드 실패')
    onProgress?.(status.text || '모델 준비 중…', Math.round(status.progress * 100))
    if (status.phase === 'ready') break
  }

  const outcome = await load
  if (outcome.status === 'rejected') throw outcome.reason
}

export async function generateOnDevice(
  request: { system: string; user: string; maxTokens: number },
  onProgress?: LoadProgress,
): Promise<string> {
  await loadWebLlmModel(onProgress)
  return deviceModel.generate({ modelId: webllmModelId, ...request })
}
