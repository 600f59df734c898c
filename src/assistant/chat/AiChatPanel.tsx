/*
 * Shows one conversation with the assistant and passes questions to a chat session that the panel
 * creates for itself. The session holds histories, engine and progress, and the panel redraws
 * through its subscription. `conversationKey` picks the history and the draft on display, while
 * the owner supplies what the assistant is told. Quick actions and the text field both ask through
 * the same function.
 */
import { type ReactNode, useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { WebLlmLoadWarning } from '../engines/WebLlmLoadWarning'
import type { AiQuickAction } from '../prompts/quick-prompts'
import { AskField } from './AskField'
import { ChatHeader } from './ChatHeader'
import type { AiAnswerAction } from './ChatMessage'
import { ChatMessages, EmptyChat } from './ChatMessages'
import { type AiChatMessage, type AskingConversation, createChatSession, questionKey } from './chat-session'

/**
 * `key` is left out because the panel fills it from `conversationKey`.
 */
interface AiChatPanelProps extends Omit<AskingConversation, 'key'> {
  /** Each has a history of its own, for as long as the panel lives. */
  conversationKey?: string
  /** It is still being found out what the conversation is about, so nothing can be asked. */
  preparing?: boolean
  /**
   * The label is shown and the prompt is sent. Labels also serve as React keys, so they must
   * differ.
   */
  quickActions: readonly AiQuickAction[]
  /** Offered under each answer. */
  messageActions?: readonly AiAnswerAction[]
  emptyHint?: string
  placeholder?: string
  /** Between the header and the messages. */
  contextCard?: ReactNode
  onClose?(): void
}

/**
 * One shared array, so that a conversation without history gets the same `messages` value on every
 * render.
 */
const noMessages: AiChatMessage[] = []

/** A chat with the assistant. What it is about is its owner's business. */
export function AiChatPanel({
  buildSystem,
  askOverride,
  conversationKey = '',
  preparing = false,
  quickActions,
  messageActions,
  emptyHint = '무엇이든 물어보세요.',
  placeholder = '메시지를 입력하세요 (Enter 전송)',
  contextCard,
  onClose,
}: AiChatPanelProps) {
  // The initializer runs once per mounted panel, so a change of `conversationKey` keeps the
  // session and the histories of the other conversations.
  const [session] = useState(createChatSession)
  const { availability, engine, histories, answering, checking, warning } = useSyncExternalStore(session.subscribe, session.getState)
  // The draft's key follows the conversation, so unsent text belongs to the conversation it was
  // typed in.
  const [input, setInput] = useDraft(questionKey(conversationKey), '')
  useEffect(() => void session.probe(), [session])
  // A layout effect, so the session learns of the new conversation before the browser paints it.
  useLayoutEffect(() => session.show(conversationKey), [session, conversationKey])

  const conversation = { key: conversationKey, buildSystem, askOverride }
  const canAsk = engine !== 'none' && !preparing
  // Checks `canAsk` itself because Enter in `AskField` calls `onAsk` even when the button is
  // disabled.
  const ask = (text: string) => canAsk && void session.ask(text, conversation)
  // An answer in any conversation blocks asking in all of them. If `a` is being answered while `b`
  // is shown, the field of `b` is busy, but no status appears among its messages.
  const isBusy = checking || answering !== undefined
  return (
    <section aria-label="AI 비서" className="flex h-full min-h-0 flex-col bg-sheet">
      <ChatHeader engine={engine} availability={availability} onSwitchEngine={session.switchEngine} onClose={onClose} />
      {contextCard}
      <ChatMessages
        messages={histories[conversationKey] ?? noMessages}
        actions={messageActions}
        status={answering?.key === conversationKey ? answering.status : undefined}
        empty={<EmptyChat hint={emptyHint} engine={engine} probing={!availability} />}
        warning={
          warning && (
            <WebLlmLoadWarning
              cached={warning.cached}
              onCancel={session.declineLoading}
              onContinue={() => void session.acceptLoading(conversation)}
            />
          )
        }
      />
      <div className="mx-auto w-full max-w-180 shrink-0 px-4 pt-2 pb-3">
        <div className="mb-2 flex flex-wrap gap-1.5">
          {quickActions.map(({ label, prompt }) => (
            <Button key={label} size="small" disabled={isBusy || !canAsk} onClick={() => ask(prompt)}>
              {label}
            </Button>
          ))}
        </div>
        <AskField text={input} placeholder={placeholder} busy={isBusy} disabled={!canAsk} onChange={setInput} onAsk={() => ask(input)} />
      </div>
    </section>
  )
}
