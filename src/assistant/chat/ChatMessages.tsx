/*
 * Shows a conversation as a scrolling log, and a placeholder for one that has no messages yet.
 * ChatMessages draws the messages it is given, each in its own RowBoundary, then a status line
 * while an answer is on its way, and scrolls to the end after a change. EmptyChat picks its words
 * by whether an engine can answer.
 */
import { Sparkles } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { AiEngine } from '../engines/engines'
import { type AiAnswerAction, ChatMessage } from './ChatMessage'
import type { AiChatMessage } from './chat-session'

interface ChatMessagesProps {
  /**
   * Needs a new array for new content: the scrolling effect compares by identity, so a list
   * changed in place would not bring the end into view.
   */
  messages: readonly AiChatMessage[]
  actions: readonly AiAnswerAction[] | undefined
  /** What is going on while a question is being answered; may be empty. */
  status: string | undefined
  /** In place of messages. */
  empty: ReactNode
  /** Stays at the top while the messages scroll. */
  warning: ReactNode
}

/** A conversation, whose end comes into view with all that is new. */
export function ChatMessages({ messages, actions, status, empty, warning }: ChatMessagesProps) {
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever changes the height
  useEffect(() => void box.current?.scrollTo({ top: box.current.scrollHeight }), [messages, status])
  // An undefined status means that nothing is being answered, and only then can the empty view
  // appear. An empty status still shows the spinner, without words, which is why it is compared
  // with undefined and not tested for truth.
  return (
    <div ref={box} className="relative min-h-0 flex-1 overflow-y-auto motion-safe:scroll-smooth">
      <div className="mx-auto flex min-h-full max-w-180 flex-col px-4 py-3">
        {warning && <div className="sticky top-3 z-1 mb-3">{warning}</div>}
        <div role="log" aria-label="대화" className="flex flex-1 flex-col gap-3">
          {messages.length === 0 && status === undefined && <div className="grid flex-1 content-center">{empty}</div>}
          {messages.map((message) => (
            <RowBoundary key={message.id} record={message}>
              <ChatMessage message={message} actions={actions} />
            </RowBoundary>
          ))}
          {status !== undefined && (
            <p role="status" className="flex w-fit max-w-full items-center gap-2 rounded-12 bg-sunken px-3.5 py-2 text-muted">
              <Spinner />
              <span className="truncate">{status}</span>
            </p>
          )}
        </div>
      </div>
    </div>
  )
}

interface EmptyChatProps {
  hint: string
  engine: AiEngine
  /**
   * While true, an engine of "none" may only mean that nothing has been found out yet, so the
   * notice that AI can't be used is held back and the hint is shown.
   */
  probing: boolean
}

export function EmptyChat({ hint, engine, probing }: EmptyChatProps) {
  if (!probing && engine === 'none') {
    return (
      <EmptyState
        icon={<Sparkles />}
        tone="amber"
        title="AI를 사용할 수 없습니다."
        description={
          <>
            WebGPU 미지원이거나 서버 AI 게이트웨이가
            <br />
            설정되지 않았습니다.
          </>
        }
      />
    )
  }
  return (
    <EmptyState
      icon={<Sparkles />}
      title={hint}
      description={
        <>
          아래 빠른 작업으로 시작할 수 있어요.
          {engine === 'webllm' && <span className="mt-1 block text-small">첫 사용 시 온디바이스 모델을 1회 내려받습니다.</span>}
        </>
      }
    />
  )
}
