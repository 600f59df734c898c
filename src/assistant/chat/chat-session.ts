import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { fittingValue } from '~/foundation/drafts/fitting-value'
import { writeLocal } from '~/foundation/storage/local-storage'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { errorMessage } from '~/platform/bridge/errors'
import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import {
  type AiEngine,
  type AiEngineAvailability,
  chooseAiEngine,
  mailAiEngineKey,
  probeAiEngines,
  readMailAiEnginePref,
  runAiChat,
  type UsableAiEngine,
} from '../engines/engines'
import { checkWebllmModel } from '../engines/on-device-model'

export interface AiChatMessage {
  /** Counts up through all conversations of a panel. */
  id: number
  role: 'user' | 'assistant'
  content: string
}

/** A conversation and what answers its questions. */
export interface AskingConversation {
  key: string
  /** What the engine is told for a question. */
  buildSystem(question: string): string | Promise<string>
  /** Answers a question without the engine, or gives nothing. Only asked while the server's engine is in use. */
  askOverride?(question: string, history: ChatTurn[]): Promise<string | undefined>
}

interface ChatState {
  /** Undefined until the engines have been probed. */
  availability?: AiEngineAvailability
  engine: AiEngine
  /** By conversation key. */
  histories: Readonly<Record<string, AiChatMessage[]>>
  /** The conversation whose question is being answered, with what is going on. */
  answering?: { key: string; status: string }
  /** Finding out whether the model on the device is loaded. */
  checking: boolean
  /** A question that waits for the user's consent to load that model. */
  warning?: { text: string; cached?: boolean }
}

const errorMark = '⚠️'
export const isErrorLine = ({ role, content }: AiChatMessage): boolean => role === 'assistant' && content.startsWith(errorMark)

/** The draft of what is being typed in a conversation. */
export const questionKey = (conversationKey: string): string => `ai-question:${conversationKey}`
const typedQuestion = (conversationKey: string): string => fittingValue(readDraft(questionKey(conversationKey)), '')

const contextStatus = '맥락 불러오는 중…'

const toTurn = ({ role, content }: AiChatMessage): ChatTurn => ({ role, content })

/** One panel's conversations: a history for each key, one question at a time, and the engine that answers. */
export function createChatSession() {
  const store = createSelectorStore<ChatState>(() => ({ engine: 'none', histories: {}, checking: false }))
  const { getState, setState } = store
  let shownKey = ''
  let lastId = 0

  function append(key: string, role: AiChatMessage['role'], content: string): AiChatMessage[] {
    const history = [...(getState().histories[key] ?? []), { id: ++lastId, role, content }]
    setState(({ histories }) => ({ histories: { ...histories, [key]: history } }))
    return history
  }

  async function probe(): Promise<void> {
    const availability = await probeAiEngines()
    setState({ availability, engine: chooseAiEngine(availability, readMailAiEnginePref()) })
  }

  /** The conversation on screen. A question of the one before that waited for consent is dropped. */
  function show(key: string): void {
    if (key === shownKey) return
    shownKey = key
    setState({ warning: undefined })
  }

  function switchEngine(engine: UsableAiEngine): void {
    if (!getState().availability?.[engine]) return
    setState({ engine })
    writeLocal(mailAiEngineKey, engine)
  }

  /** False when the question has to wait for the user's consent, or nobody waits for it any more. */
  async function isModelReady(text: string, key: string): Promise<boolean> {
    setState({ checking: true })
    try {
      const { ready, cached } = await checkWebllmModel()
      if (key !== shownKey) return false
      if (!ready) setState({ warning: { text, cached } })
      return ready
    } finally {
      setState({ checking: false })
    }
  }

  async function answer(question: string, { key, buildSystem, askOverride }: AskingConversation, engine: AiEngine): Promise<string> {
    const setStatus = (status: string) => setState({ answering: { key, status } })
    const history = append(key, 'user', question).map(toTurn)
    // A quick prompt leaves alone what is being typed.
    const wasTyped = typedQuestion(key).trim() === question
    if (wasTyped) endDraft(questionKey(key))
    if (askOverride && engine === 'server') {
      setStatus('채널 데이터를 분석하는 중…')
      const text = await askOverride(question, history.slice(0, -1)).catch(() => undefined)
      if (text) return text
    }
    setStatus(contextStatus)
    const system = await Promise.resolve(buildSystem(question)).catch((failure: unknown) => {
      // It was not asked, so it is there to be tried again.
      if (wasTyped && !typedQuestion(key)) writeDraft(questionKey(key), question)
      throw failure
    })
    setStatus('')
    return runAiChat(engine, system, history, (text, percent) => setStatus(`모델 준비 중… ${percent}% ${text}`.trim()))
  }

  /** `isConfirmed` lets the model on the device be loaded. A failure becomes a line of the conversation. */
  async function ask(text: string, conversation: AskingConversation, isConfirmed = false): Promise<void> {
    const question = text.trim()
    const { answering, checking, engine } = getState()
    if (!question || answering || checking || engine === 'none') return
    const { key } = conversation
    try {
      if (engine === 'webllm' && !isConfirmed && !(await isModelReady(question, key))) return
      setState({ answering: { key, status: contextStatus } })
      append(key, 'assistant', (await answer(question, conversation, engine)) || '(빈 응답)')
    } catch (failure) {
      append(key, 'assistant', `${errorMark} ${errorMessage(failure)}`)
    } finally {
      setState({ answering: undefined })
    }
  }

  return {
    subscribe: store.subscribe,
    getState,
    probe,
    show,
    switchEngine,
    ask,
    /** The question that waited is dropped. */
    declineLoading: () => setState({ warning: undefined }),
    async acceptLoading(conversation: AskingConversation): Promise<void> {
      const { warning } = getState()
      setState({ warning: undefined })
      if (warning) await ask(warning.text, conversation, true)
    },
  }
}
