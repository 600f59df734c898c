/*
 * Sends one system and one user message to an Ollama server and returns the text of its reply.
 * Failures to connect, a missing model and error statuses become sentences for the user.
 */
import { askOllama, ollamaChatRequest, ollamaReply } from '~/foundation/server/ollama'
import { errorMessage } from '~/platform/bridge/errors'

/**
 * A timeout signal rejects with TimeoutError, an aborted request with AbortError; both are told as
 * slowness.
 */
const isAborted = (failure: unknown) => failure instanceof DOMException && ['TimeoutError', 'AbortError'].includes(failure.name)
const tooSlow = '모델 응답이 시간 안에 오지 않았습니다. 더 가벼운 모델을 쓰거나 다시 시도하세요.'

export async function ollamaChat(endpoint: string, model: string, system: string, user: string, timeoutMs: number): Promise<string> {
  const messages = [
    { role: 'system', content: system },
    { role: 'user', content: user },
  ]
  // Temperature 0 keeps the answers to one sentence as steady as the model allows.
  const request = ollamaChatRequest(model, messages, timeoutMs, { format: 'json', options: { temperature: 0, num_predict: 1024 } })
  const response = await askOllama(endpoint, '/api/chat', request).catch((failure: unknown) => {
    if (isAborted(failure)) throw new Error(tooSlow)
    throw new Error(`Ollama 서버에 연결할 수 없습니다. 주소가 맞는지/서버가 켜져 있는지 확인하세요. (${errorMessage(failure)})`)
  })

  if (response.status === 404) throw new Error(`모델 '${model}' 을 찾을 수 없습니다. 서버에서 'ollama pull ${model}' 로 받아주세요.`)
  if (!response.ok) {
    // An unreadable body must not hide the status, so it counts as empty.
    const text = await response.text().catch(() => '')
    throw new Error(`Ollama 오류 (HTTP ${response.status}) ${text.slice(0, 200)}`)
  }
  // The time can also run out after the headers have arrived, while the body is still being read.
  const answer: unknown = await response.json().catch((failure: unknown) => {
    throw isAborted(failure) ? new Error(tooSlow) : failure
  })
  return ollamaReply(answer)
}
