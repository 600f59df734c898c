/*
 * Runs a chat with the chosen AI provider inside a modal. A question, typed or taken from a quick
 * prompt, joins the conversation at once; then the whole conversation goes to the provider and its
 * answer or error is added. While that is pending, the field and the buttons are locked, which the
 * sending code relies on. The conversation lives in this component's state alone.
 */
import { useEffect, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { PluginContext } from '~/foundation/plugins/context'
import { AskField } from '../../chat/AskField'
import type { VisionItem, VisionProject } from '../data/records'
import { ConciergeMessages } from './ConciergeMessages'
import { type ConciergeMessage, conciergeRequest, quickPrompts } from './conversation'
import { askVisionAi, type VisionAiConfig } from './providers'

interface VisionConciergeProps {
  ctx: PluginContext
  /** Those of all projects. */
  items: readonly VisionItem[]
  projects: readonly VisionProject[]
  /**
   * With the provider 'none' the dialog still opens, but shows no quick prompts and keeps the
   * field locked.
   */
  config: VisionAiConfig
  onClose(): void
}

/**
 * An empty model name in the settings leaves nothing after the dot, since defaults are not filled
 * in here.
 */
function badgeText({ provider, ollamaModel, claudeModel }: VisionAiConfig): string {
  if (provider === 'ollama') return `Ollama · ${ollamaModel}`
  return provider === 'claude' ? `Claude · ${claudeModel}` : '비활성'
}

/** A chat about the roadmap with an AI that knows the state of every item. It is forgotten when the dialog closes. */
export function VisionConcierge({ ctx, items, projects, config, onClose }: VisionConciergeProps) {
  const [conversation, setConversation] = useState<ConciergeMessage[]>([])
  // Unlike the conversation, the typed text is held as a draft, which is ended when the question
  // is sent or the dialog is closed.
  const [input, setInput, endInput] = useDraft('vision-question', '')
  const field = useRef<HTMLTextAreaElement>(null)
  const isOff = config.provider === 'none'

  const sending = useAction(async (text: string, context?: string) => {
    // Kept in a variable because `conversation` stays that of this render. The answer below is
    // appended to this same list, so whatever changed the conversation in between would be lost;
    // the locked controls prevent that.
    const asked: ConciergeMessage[] = [...conversation, { role: 'user', content: text }]
    // Set before the request, so the question is on view while the answer is awaited.
    setConversation(asked)
    // A quick prompt leaves alone what is being typed.
    if (input.trim() === text) endInput()
    // Trouble with a provider arrives as an `error` in the result. There may be no text then,
    // hence the empty default, and the message is added all the same with its error.
    const {
      text: content = '',
      provider,
      model,
      error,
    } = await askVisionAi(ctx, config, conciergeRequest(asked, { items, projects }, context))
    setConversation([...asked, { role: 'assistant', content, provider, model, error }])
  })
  // Typed questions come without a context; quick prompts may bring one, worked out from the items
  // at the moment of the click.
  function sendConciergeMessage(typed: string, context?: string) {
    const text = typed.trim()
    // Blank input sends nothing and leaves the conversation as it is.
    if (text) void sending.run(text, context)
  }
  const isBusy = sending.isBusy
  // The field is locked while an answer is awaited, and loses the focus with that.
  useEffect(() => {
    // Also runs when the dialog first appears, so one can type straight away.
    if (!isBusy) field.current?.focus()
  }, [isBusy])

  // Ends the draft before handing over to the owner, so a half-typed question is not kept for the
  // next time.
  function close() {
    endInput()
    onClose()
  }

  const title = (
    <span className="flex items-center gap-2">
      AI 컨시어지
      <Tag tone={isOff ? 'amber' : 'indigo'}>{badgeText(config)}</Tag>
    </span>
  )
  return (
    <Modal open busy={isBusy} escapeWhileBusy title={title} size={680} bodyClassName="p-0!" onClose={close}>
      <div className="flex h-[min(70*var(--vh),600px)] flex-col">
        <ConciergeMessages messages={conversation} isWaiting={isBusy} isOff={isOff} />
        <div className="shrink-0 space-y-2 border-line border-t px-5 pt-2.5 pb-4">
          {!isOff && (
            <div className="flex flex-wrap gap-1.5">
              {quickPrompts.map(({ label, text, context }) => (
                <Button
                  key={label}
                  size="small"
                  disabled={isBusy}
                  onClick={() => sendConciergeMessage(text, context?.({ items, projects }))}
                >
                  {label}
                </Button>
              ))}
              {conversation.length > 0 && (
                <Button size="small" variant="plain" disabled={isBusy} className="ml-auto" onClick={() => setConversation([])}>
                  대화 초기화
                </Button>
              )}
            </div>
          )}
          <AskField
            ref={field}
            text={input}
            placeholder={isOff ? 'AI provider 비활성 (비전 설정에서 선택)' : '질문… (Enter 전송, Shift+Enter 줄바꿈)'}
            tip="전송 (Enter)"
            busy={isBusy}
            disabled={isOff}
            locked={isBusy || isOff}
            onChange={setInput}
            onAsk={() => sendConciergeMessage(input)}
          />
        </div>
      </div>
    </Modal>
  )
}
