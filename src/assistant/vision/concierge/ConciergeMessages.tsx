/*
 * Draws the concierge's conversation as a log: a hint while it is empty, one bubble for each
 * message, and a waiting line while an answer is due. It keeps no messages of its own, since the
 * dialog around it owns the list and passes it in. An effect scrolls the box to its end when the
 * messages or the waiting state change.
 */
import { Sparkles } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ConciergeMessage } from './conversation'

interface ConciergeMessagesProps {
  messages: readonly ConciergeMessage[]
  isWaiting: boolean
  /** No provider has been chosen. */
  isOff: boolean
}

/** The conversation, whose end comes into view with each new entry. */
export function ConciergeMessages({ messages, isWaiting, isOff }: ConciergeMessagesProps) {
  // The scrolling element itself. The effect needs its full height, which is known only once the
  // new entry has been rendered.
  const box = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever changes the height
  useEffect(() => void box.current?.scrollTo({ top: box.current.scrollHeight }), [messages, isWaiting])
  // Messages are keyed by their place. That holds as long as the list only grows at its end or is
  // emptied as a whole; taking one out of the middle would need real ids.
  return (
    <div
      ref={box}
      role="log"
      aria-label="대화"
      className="min-h-0 flex-1 space-y-3 overflow-y-auto border-line border-t px-5 py-3 motion-safe:scroll-smooth"
    >
      {messages.length === 0 && (
        <EmptyState
          icon={<Sparkles />}
          tone={isOff ? 'amber' : 'indigo'}
          title="vision 상태를 알고 있는 AI 와 대화하세요."
          description={isOff ? '⚠ 비전 설정 → AI 컨시어지에서 provider 를 선택하세요.' : '아래 단축 버튼 또는 자유 질문.'}
        />
      )}
      {messages.map((message, place) => (
        <Message key={place} message={message} />
      ))}
      {isWaiting && (
        <p role="status" className="flex w-fit items-center gap-2 rounded-12 bg-sunken px-3.5 py-2 text-muted">
          <Spinner />
          생각하는 중…
        </p>
      )}
    </div>
  )
}

function Message({ message: { role, content, provider, model, error } }: { message: ConciergeMessage }) {
  // Line breaks that the user typed are kept, and long words may wrap anywhere.
  if (role === 'user') {
    return (
      <p className="wrap-anywhere ml-auto w-fit max-w-[85%] whitespace-pre-wrap rounded-12 bg-indigo-50 px-3.5 py-2 text-ink text-reading">
        {content}
      </p>
    )
  }
  // `error` decides between the two bubbles, not the text: an empty answer without an error is
  // shown as an empty reply, not as a failure. The line below joins what is known of provider and
  // model, as in "ollama · llama3.2", and leaves no stray dot when one is missing.
  return (
    <div className="w-fit max-w-[92%]">
      {error === undefined ? (
        <p className="wrap-anywhere whitespace-pre-wrap rounded-12 border border-line px-3.5 py-2.5 text-reading">
          {content || <span className="text-muted">빈 응답</span>}
        </p>
      ) : (
        <p className="wrap-anywhere whitespace-pre-wrap rounded-12 bg-rose-50 px-3.5 py-2 text-rose-700">
          <span className="block font-semibold">응답 실패</span>
          {error}
        </p>
      )}
      <p className="mt-1 px-1 text-muted text-small">{[provider, model].filter(Boolean).join(' · ')}</p>
    </div>
  )
}
