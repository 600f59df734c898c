/*
 * Wraps the desktop host's WebLLM namespace in two kinds of calls. The questions about
 * availability, status and cached models turn a failure into a plain answer, while preloading and
 * generating throw, so that the caller can show why nothing came of it.
 */
import { listOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'
import type { WebllmBridge } from '~/platform/bridge/namespaces/assistant'

/** An older desktop host may lack the namespace. */
async function webllmApi(): Promise<WebllmBridge> {
  // Thrown inside an async function, this becomes a rejection, which the questions below turn into
  // their fallback answers.
  if (!api.webllm) throw new Error('WebLLM 사용 불가 (preload 미적용)')
  return api.webllm
}

const readAvailability = recordOrDefaults({ available: false, gpu: false, models: listOf(textOf) })
const readStatus = recordOrDefaults({ phase: '', progress: 0, text: '', model: '' })

/* A host that can't answer these three questions has no model. */

export const webllmAvailability = () =>
  webllmApi()
    .then((webllm) => webllm.available())
    .then(readAvailability, () => readAvailability(undefined))

/**
 * Null means that no answer came, which differs from a status whose phase is empty.
 */
export const webllmStatus = () =>
  webllmApi()
    .then((webllm) => webllm.status())
    .then(readStatus, () => null)

export const isWebllmModelCached = (modelId: string): Promise<boolean> =>
  webllmApi()
    .then((webllm) => webllm.cached(modelId))
    .then(Boolean, () => false)

export async function preloadWebllmModel(modelId: string): Promise<void> {
  const { ok, error } = await (await webllmApi()).preload(modelId)
  // The host reports failure in its reply, so a resolved call is not yet a success. With || an
  // empty error text also gets the general message.
  if (!ok) throw new Error(error || 'WebLLM 모델 로드 실패')
}

export async function webllmGenerate(modelId: string, system: string, user: string): Promise<string> {
  const { ok, text, error } = await (await webllmApi()).generate({ modelId, system, user, maxTokens: 1024 })
  if (!ok) throw new Error(error || 'WebLLM 생성 실패')
  return text ?? ''
}
