import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import type { Desktop } from '../../process/desktop'
import { requestJson } from '../../process/server-requests'

interface ChatRequest {
  /** The address of another gateway than that of the user's server. */
  endpoint?: string
  model: string
  system: string
  messages: ChatTurn[]
  max_tokens: number
}

/** Hands a question on to a gateway. The user's token goes to their own server only. */
export function claudeChat({ ask, keychain }: Desktop) {
  return async ({ endpoint, ...question }: ChatRequest): Promise<object> => {
    try {
      const own = keychain.session()?.serverUrl
      if (!endpoint || (own && new URL(endpoint).origin === new URL(own).origin)) return await ask('POST', '/ai/chat', question)
      const { origin, hostname } = new URL(endpoint)
      if (!['127.0.0.1', 'localhost'].includes(hostname)) throw new Error('샌드박스는 이 컴퓨터 밖으로 연결하지 않습니다.')
      return await requestJson(`${origin}/api/v1/ai/chat`, { method: 'POST', body: question })
    } catch (failure) {
      return { ok: false, error: failure instanceof Error ? failure.message : String(failure) }
    }
  }
}
