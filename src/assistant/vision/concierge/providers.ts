/*
 * Puts a question to the AI provider chosen in the settings and gives the answer in one shape,
 * whoever gave it. Ollama is asked at its configured endpoint, Claude through a service of the
 * plugin context. Both ways first settle the model, then make the call inside a try, so a refused
 * or broken call comes back as a result with `ok: false` and a text instead of a rejection.
 * Callers therefore look at `ok` first.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { askOllama, ollamaChatRequest, ollamaReply, probeOllama } from '~/foundation/server/ollama'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import type { VisionAiProvider } from '../settings/settings'

export interface VisionAiConfig {
  provider: VisionAiProvider
  ollamaEndpoint: string
  /**
   * Empty for `defaultOllamaModel`.
   */
  ollamaModel: string
  /** Empty for the gateway of the messenger's own server. */
  claudeEndpoint: string
  /**
   * Empty for `defaultClaudeModel`.
   */
  claudeModel: string
}

export interface VisionAiRequest {
  system: string
  /** Oldest first, ending with the question. */
  messages: ChatTurn[]
  /**
   * Without it `usualMaxTokens` holds, for either provider.
   */
  maxTokens?: number
}

interface Answerer {
  provider: VisionAiProvider
  /** The model that was asked for; none when there is no provider. */
  model?: string
}
/**
 * `ok` tells the two cases apart. The `undefined` fields let a caller read `text` or `error`
 * without checking `ok` beforehand.
 */
type VisionAiResult = Answerer & ({ ok: true; text: string; error?: undefined } | { ok: false; text?: undefined; error: string })

const defaultOllamaModel = 'llama3.2'
const defaultClaudeModel = 'sonnet'
const usualMaxTokens = 2048
const chatTimeoutMs = 120_000
/**
 * Much shorter than for a chat, as a probe only has to learn whether the endpoint responds.
 */
const probeTimeoutMs = 2000

export const probeOllamaEndpoint = (endpoint: string): Promise<boolean> => probeOllama(endpoint, probeTimeoutMs)

async function visionOllamaChat(config: VisionAiConfig, request: VisionAiRequest): Promise<VisionAiResult> {
  // `||` and not `??`, because an empty setting must fall back to the default as well.
  const answerer = { provider: 'ollama', model: config.ollamaModel || defaultOllamaModel } as const
  // Ollama takes the system text as the first message of the chat, while the Claude service gets
  // it in a field of its own.
  const messages = [{ role: 'system', content: request.system }, ...request.messages]
  const options = { num_predict: request.maxTokens ?? usualMaxTokens }
  try {
    const response = await askOllama(
      config.ollamaEndpoint,
      '/api/chat',
      ollamaChatRequest(answerer.model, messages, chatTimeoutMs, { options }),
    )
    // The body is awaited inside the try, so one that is not JSON ends as a failed answer too.
    if (response.ok) return { ...answerer, ok: true, text: ollamaReply(await response.json()) }
    // Reading the error body can fail as well; the status is then still reported, with nothing
    // after it.
    const text = await response.text().catch(() => '')
    return { ...answerer, ok: false, error: `HTTP ${response.status} ${text}` }
  } catch (failure) {
    return { ...answerer, ok: false, error: errorMessage(failure) }
  }
}

/** The desktop host asks the gateway, since the user's sign-in stays with it. */
async function visionClaudeChat(ctx: PluginContext, config: VisionAiConfig, request: VisionAiRequest): Promise<VisionAiResult> {
  const answerer = { provider: 'claude', model: config.claudeModel || defaultClaudeModel } as const
  // An endpoint of blanks counts as empty, and an empty one is left out of the call below rather
  // than sent as an empty text.
  const endpoint = config.claudeEndpoint.trim()
  try {
    const answer = fieldsOf(
      await ctx.service('ai.claude-chat', {
        ...(endpoint && { endpoint }),
        model: answerer.model,
        system: request.system,
        messages: request.messages,
        max_tokens: request.maxTokens ?? usualMaxTokens,
      }),
    )
    // Only a literal `true` counts as success. A success without a text gives an empty answer, and
    // a failure without a reason says "unknown".
    if (answer.ok === true) return { ...answerer, ok: true, text: textOf(answer.text) ?? '' }
    return { ...answerer, ok: false, error: textOf(answer.error) ?? 'unknown' }
  } catch (failure) {
    return { ...answerer, ok: false, error: errorMessage(failure) }
  }
}

/** Asks whom the settings have chosen. A failure is an answer too. */
export async function askVisionAi(ctx: PluginContext, config: VisionAiConfig, request: VisionAiRequest): Promise<VisionAiResult> {
  // A provider other than these two gets a refusal without any call being made.
  if (config.provider === 'ollama') return visionOllamaChat(config, request)
  if (config.provider === 'claude') return visionClaudeChat(ctx, config, request)
  return { provider: 'none', ok: false, error: 'AI provider 가 비활성. 비전 설정에서 Ollama 또는 Claude 선택.' }
}
