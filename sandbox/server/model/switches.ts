import { defineSwitch } from '../trouble/switch'
import type { Prompt } from './rule'

/** What becomes of the next answer. Several plans are used in their order, each once. */
export interface AnswerPlan {
  /** Waits for a prompt at this door; others are answered as usual. */
  door?: Prompt['door']
  /** Is the answer, word for word. */
  text?: string
  /** The model fails with this text. */
  error?: string
  /** On the server's clock, so `control.advanceClock` ends the wait. */
  delayMs?: number
}

export const planAnswer = defineSwitch<AnswerPlan>('model/plan')
/** All that the model was asked, the oldest first. */
export const readPrompts = defineSwitch<void, Prompt[]>('model/prompts')
/** Without the gateway `/ai/health` says `enabled` false, and `/ai/chat` refuses. */
export const setGateway = defineSwitch<{ enabled: boolean }>('model/gateway')
/** Whether the desktop hosts' machines have a GPU. */
export const setGpu = defineSwitch<{ present: boolean }>('model/gpu')
export const localServerAddress = defineSwitch<void, string>('model/local-server')
