import { deviceModel } from '~/foundation/server/device-model'
import { readLocal } from '~/foundation/storage/local-storage'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldsOf, oneOf, recordOrDefaults } from '~/platform/bridge/json-fields'
import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import { generateOnDevice, type LoadProgress } from './on-device-model'

/** "server" is the company's gateway, "webllm" the model on the user's own machine. */
export type UsableAiEngine = 'server' | 'webllm'

/** "none" refuses every question. */
export type AiEngine = UsableAiEngine | 'none'

/** Which engines can answer, as the probe found them. */
export type AiEngineAvailability = Record<UsableAiEngine, boolean>

export const mailAiEngineKey = 'mail-ai-engine'

export function readMailAiEnginePref(): UsableAiEngine | undefined {
  return oneOf<UsableAiEngine>(['server', 'webllm'])(readLocal(mailAiEngineKey))
}

/** The preferred engine where it can be used; otherwise the server's, then the device's. */
export function chooseAiEngine(availability: AiEngineAvailability, preference: UsableAiEngine | undefined): AiEngine {
  if (preference && availability[preference]) return preference
  if (availability.server) return 'server'
  return availability.webllm ? 'webllm' : 'none'
}

/** An engine that can't be asked can't be used. */
async function isUsable(ask: () => Promise<unknown>, isReady: (answer: Record<string, unknown>) => boolean): Promise<boolean> {
  try {
    return isReady(fieldsOf(await ask()))
  } catch {
    return false
  }
}

/** Finds out which engines can answer; never fails. */
export async function probeAiEngines(): Promise<AiEngineAvailability> {
  const [server, webllm] = await Promise.all([
    isUsable(
      () => hostPart('ai').health(),
      ({ ok, enabled }) => ok === true && enabled !== false,
    ),
    isUsable(
      () => deviceModel.available(),
      ({ available, gpu }) => available === true && gpu === true,
    ),
  ])
  return { server, webllm }
}

const maxTokens = 1024
const readAnswer = recordOrDefaults({ ok: false, text: '', error: '' })

/**
 * Has the engine answer the last of the messages. `system` holds what it is to know; the answer may be empty. The model on
 * the device is loaded first, which `onProgress` follows. Every failure has a text that is meant for the user.
 */
export async function runAiChat(engine: AiEngine, system: string, messages: ChatTurn[], onProgress?: LoadProgress): Promise<string> {
  if (engine === 'webllm') return generateOnDevice({ system, user: flattened(messages), maxTokens }, onProgress)
  if (engine !== 'server') throw new Error('AI 사용 불가 — WebGPU 미지원이거나 서버 AI 게이트웨이가 설정되지 않았습니다.')
  const { ok, text, error } = readAnswer(await hostPart('ai').chat({ system, messages, max_tokens: maxTokens }))
  if (!ok) throw new Error(error || 'AI 응답 실패')
  return text
}

/** The model on the device takes one text, which ends where its answer begins. */
function flattened(messages: ChatTurn[]): string {
  const turns = messages.map(({ role, content }) => `${role === 'user' ? '[사용자]' : '[비서]'} ${content}`)
  return [...turns, '[비서] '].join('\n\n')
}
