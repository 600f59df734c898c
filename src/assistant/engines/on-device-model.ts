import { pause } from '~/foundation/async/pacing/pause'
import { recordOrDefaults } from '~/platform/bridge/json-fields'
import type { WebllmBridge } from '~/platform/bridge/namespaces/assistant'

export const webllmModelId = 'gemma-2-2b-it-q4f16_1-MLC'
/** Once. */
export const webllmDownloadSize = '약 1.5GB'
/** While the model is loaded. */
export const webllmMemoryNeed = '약 2GB 이상'

const progressPollMs = 500

/** Gets the host's own words and whole percents. */
export type LoadProgress = (text: string, percent: number) => void

const readStatus = recordOrDefaults({ phase: '', progress: 0, text: '', model: '', error: '' })
const readOutcome = recordOrDefaults({ ok: false, text: '', error: '' })

/** An older desktop host may lack the namespace. */
function webllmApi(): WebllmBridge {
  if (!api.webllm) throw new Error('WebLLM 사용 불가 (preload 미적용)')
  return api.webllm
}

async function isLoaded(webllm: WebllmBridge): Promise<boolean> {
  const { phase, model } = readStatus(await webllm.status())
  return phase === 'ready' && model === webllmModelId
}

export interface ModelReadiness {
  ready: boolean
  /** Whether the model's files are on this machine; missing where the host can't say. */
  cached?: boolean
}

export async function checkWebllmModel(): Promise<ModelReadiness> {
  const webllm = webllmApi()
  if (await isLoaded(webllm)) return { ready: true, cached: true }
  const cached = await webllm.cached(webllmModelId).then(Boolean, () => undefined)
  return { ready: false, cached }
}

/** Returns once the model is loaded, whichever window began to load it. */
export async function loadWebLlmModel(onProgress?: LoadProgress): Promise<void> {
  const webllm = webllmApi()
  if (await isLoaded(webllm)) return

  let hasSettled = false
  const preload = Promise.allSettled([webllm.preload(webllmModelId)]).then(([outcome]) => {
    hasSettled = true
    return outcome
  })
  while (!hasSettled) {
    await pause(progressPollMs)
    const status = await webllm.status().then(readStatus, () => null)
    if (!status) continue
    if (status.phase === 'error') throw new Error(status.error || 'WebLLM 로드 실패')
    onProgress?.(status.text || '모델 준비 중…', Math.round(status.progress * 100))
    if (status.phase === 'ready') break
  }

  const outcome = await preload
  if (outcome.status === 'rejected') throw outcome.reason
  const { ok, error } = readOutcome(outcome.value)
  if (!ok) throw new Error(error || 'WebLLM 모델 로드 실패')
}

export async function generateOnDevice(
  request: { system: string; user: string; maxTokens: number },
  onProgress?: LoadProgress,
): Promise<string> {
  await loadWebLlmModel(onProgress)
  const { ok, text, error } = readOutcome(await webllmApi().generate({ modelId: webllmModelId, ...request }))
  if (!ok) throw new Error(error || 'WebLLM 생성 실패')
  return text
}
