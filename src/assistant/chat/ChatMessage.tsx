/*
 * Draws one line of a conversation in one of three looks: the user's question as a bubble on the
 * right, a failure as a red box, and any other answer as Markdown with buttons below it. The first
 * two return early, so copying and the actions are offered for answers alone. No state is kept
 * here; the caller supplies the actions, and a click hands them the answer's text.
 */
import { WandSparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { MarkdownText } from '~/foundation/markdown-text/MarkdownText'
import { type AiChatMessage, isErrorLine } from './chat-session'

/** What can be done with an answer. */
export interface AiAnswerAction {
  /**
   * Also the React key of the button, so two actions in one list must not share a label.
   */
  label: string
  icon?: ReactNode
  busy?: boolean
  run(answer: string): void
}

interface ChatMessageProps {
  message: AiChatMessage
  actions: readonly AiAnswerAction[] | undefined
}

export function ChatMessage({ message, actions }: ChatMessageProps) {
  const { role, content } = message
  if (role === 'user') {
    return (
      <p className="ml-auto w-fit max-w-[85%] whitespace-pre-wrap rounded-12 bg-indigo-50 px-3.5 py-2 text-ink text-reading">{content}</p>
    )
  }
  // An error is known by its leading mark, so "⚠️ 한도 초과" appears as plain text, without Markdown
  // or buttons.
  if (isErrorLine(message)) {
    return <p className="w-fit max-w-full whitespace-pre-wrap rounded-12 bg-rose-50 px-3.5 py-2 text-rose-700">{content}</p>
  }
  return (
    <div className="space-y-1">
      <div className="rounded-12 border border-line px-3.5 py-2.5 text-reading">
        <MarkdownText text={content} compact />
      </div>
      <div className="flex flex-wrap items-center gap-1">
        <CopyButton variant="plain" text={content} />
        {actions?.map(({ label, icon, busy, run }) => (
          <Button
            key={label}
            size="small"
            variant="plain"
            icon={icon ?? <WandSparkles size={14} />}
            busy={busy}
            onClick={() => run(content)}
          >
            {label}
          </Button>
        ))}
      </div>
    </div>
  )
}
