import { errorMessage } from '~/platform/bridge/errors'
import { fieldOf, fieldsOf, listOf, textOf } from '~/platform/bridge/json-fields'

/* The Ollama server is an outside party: it is asked with the plain `fetch`, which knows nothing of our token. */

export const trimEndpoint = (endpoint = ''): string => endpoint.replace(/\/+$/, '')

const askForModels = (endpoint: string, timeoutMs: number) =>
  fetch(`${trimEndpoint(endpoint)}/api/tags`, { signal: AbortSignal.timeout(timeoutMs) })

export function probeOllama(endpoint: string): Promise<boolean> {
  return askForModels(endpoint, 2500).then(
    ({ ok }) => ok,
    () => false,
  )
}

const readModelNames = fieldOf('models', listOf(fieldOf('name', textOf)))

/** Empty, whatever goes wrong. */
export function listOllamaModels(endpoint: string): Promise<string[]> {
  return askForModels(endpoint, 3000)
    .then(async (response) => (response.ok ? readModelNames(await response.json()) : []))
    .catch(() => [])
}

const isAborted = (failure: unknown) => failure instanceof DOMException && ['TimeoutError', 'AbortError'].includes(failure.name)
const tooSlow = '모델 응답이 시간 안에 오지 않았습니다. 더 가벼운 모델을 쓰거나 다시 시도하세요.'

export async function ollamaChat(endpoint: string, model: string, system: string, user: string, timeoutMs: number): Promise<string> {
  const messages = [
    { role: 'system', content: system },
    { role: 'user', content: user },
  ]
  const response = await fetch(`${trimEndpoint(endpoint)}/api/chat`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ model, messages, stream: false, format: 'json', options: { temperature: 0, num_predict: 1024 } }),
    signal: AbortSignal.timeout(timeoutMs),
  }).catch((failure: unknown) => {
    if (isAborted(failure)) throw new Error(tooSlow)
    throw new Error(`Ollama 서버에 연결할 수 없습니다. 주소가 맞는지/서버가 켜져 있는지 확인하세요. (${errorMessage(failure)})`)
  })

  if (response.status === 404) throw new Error(`모델 '${model}' 을 찾을 수 없습니다. 서버에서 'ollama pull ${model}' 로 받아주세요.`)
  if (!response.ok) {
    const text = await response.text().catch(() => '')
    throw new Error(`Ollama 오류 (HTTP ${response.status}) ${text.slice(0, 200)}`)
  }
  const answer: unknown = await response.json().catch((failure: unknown) => {
    throw isAborted(failure) ? new Error(tooSlow) : failure
  })
  return textOf(fieldsOf(fieldsOf(answer).message).content) ?? ''
}
