/*
 * Answers the assistant's calls: questions go to the server, the current context stays in the
 * memory of this page, and running a model in the browser is reported as unavailable. Setting a
 * context stores it first and emits the event afterwards, so a listener that calls `get` finds the
 * new one.
 */
import { emitWsEvent } from '~/platform/bridge/event-bus'
import type { AiContext } from '~/platform/bridge/events'
import type { AiAnswer, AiBridge, WebllmBridge, WebllmModelsBridge } from '~/platform/bridge/namespaces/assistant'
import { apiFetch, restGet, restPost } from '~/platform/rest'
import { apiPath } from '../api-path'
import { localEventSubscriber } from '../core/events'

/** How long the model may think. */
const answerTimeoutMs = 170_000

/**
 * Null until the first `set`, and again after the page is loaded anew.
 */
let currentAiContext: AiContext = null

export const ai: AiBridge = {
  chat: (request) => apiFetch('/api/v1/ai/chat', { method: 'POST', body: request, timeoutMs: answerTimeoutMs }),
  health: () => apiFetch('/api/v1/ai/health', { auth: false }),
  // A failure rejects here, whereas `channelAsk` turns it into an answer with `unavailable`.
  channelContext: (slug, query) => restPost('/api/v1/channel-ai/context', { slug, query }),
  // Callers then answer from what they have themselves.
  channelAsk: (slug, query, history) =>
    apiFetch<AiAnswer>('/api/v1/channel-ai/ask', { method: 'POST', body: { slug, query, history }, timeoutMs: answerTimeoutMs }).catch(
      () => ({ ok: false, unavailable: true, error: 'server agent unavailable' }),
    ),
  context: {
    set: async (context) => {
      currentAiContext = context
      emitWsEvent('ai:context:changed', context)
    },
    get: async () => currentAiContext,
  },
  onContextChanged: localEventSubscriber('ai:context:changed'),
  // The assistant opens inside the page.
  openWindow: async () => undefined,
}

/**
 * Given as a resolved answer, not as a rejection: callers of `preload` and `generate` have to look
 * at `ok`.
 */
const unsupported = { ok: false, error: '웹 미지원' }

export const webllm: WebllmBridge = {
  available: async () => ({ available: false, gpu: false, models: [] }),
  status: async () => ({
    available: false,
    gpu: false,
    phase: 'unavailable',
    progress: 0,
    text: '',
    model: '',
    error: unsupported.error,
  }),
  cached: async () => false,
  preload: async () => unsupported,
  generate: async () => unsupported,
}

/**
 * Unlike `webllm`, this asks the server, so it can answer although no model runs in the page.
 */
export const webllmModels: WebllmModelsBridge = {
  status: (modelId) => restGet(apiPath`/webllm/models/${modelId}/status`),
}
