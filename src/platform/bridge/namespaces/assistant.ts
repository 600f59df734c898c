import type { AiContext, SubscribeTo } from '../events'

export interface ChatTurn {
  role: string
  content: string
}

export interface AiAnswer {
  ok: boolean
  text?: string
  error?: string
  model?: string
}

export interface AiBridge {
  /** May take some three minutes. */
  chat(request: { system?: string; messages: ChatTurn[]; model?: string; max_tokens?: number }): Promise<AiAnswer>
  /** Needs no sign-in. */
  health(): Promise<{ ok: boolean; enabled?: boolean }>
  channelContext(
    slug: string,
    question: string,
  ): Promise<{
    digest?: { text: string }
    retrieved?: { sender_name: string; text: string }[]
    recent?: { sender_name: string; body: string }[]
  }>
  /** Never fails: without an agent on the server it answers `unavailable`. */
  channelAsk(slug: string, question: string, history: ChatTurn[]): Promise<AiAnswer & { unavailable?: boolean }>
  context: {
    set(context: AiContext): Promise<void>
    get(): Promise<AiContext>
  }
  onContextChanged: SubscribeTo<'ai:context:changed'>
  /** Opens the assistant's own window; does nothing where the host has none. */
  openWindow?(): Promise<void>
}

export interface LocalModelStatus {
  available: boolean
  gpu: boolean
  /** "ready" together with `model` naming the loaded one. */
  phase: string
  /** 0 to 1. */
  progress: number
  text: string
  model: string
  error: string | null
}

/** The language model on the user's own machine; outside the desktop host it is never available. */
export interface WebllmBridge {
  available(): Promise<{ available: boolean; gpu: boolean; models: string[] }>
  status(): Promise<LocalModelStatus>
  /** Whether the model's files are on this machine. */
  cached(modelId: string): Promise<boolean>
  preload(modelId: string): Promise<{ ok: boolean; error?: string }>
  generate(request: { modelId: string; system: string; user: string; maxTokens?: number }): Promise<AiAnswer>
}

/** The model files that the server keeps. */
export interface WebllmModelsBridge {
  status(modelId: string): Promise<{ available: boolean; size_bytes?: number }>
}
