/*
 * Runs the drafting of a reply from the button to the finished card. The button opens the
 * direction box, generating sends the thread with the wish, and the result lands in the draft
 * state that feeds both the card and the source counts beside the button. Box and card are
 * switched separately, so a failed attempt can show its error while the wish is still open for
 * changes.
 */
import { Sparkles } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MessageRecord } from '~/platform/bridge/records'
import { DirectionBox } from './DirectionBox'
import { DraftCard } from './DraftCard'
import { draftThreadReply, type ReplyDraft } from './thread-ai'

interface ReplyAssistantProps {
  parent: MessageRecord
  replies: MessageRecord[]
  /** Puts a draft into the thread's message field. */
  onUseDraft(text: string): void
  /** Shares the line with the button. */
  children: ReactNode
}

/** Has the assistant draft a reply to the thread's first message. */
export function ReplyAssistant({ parent, replies, onUseDraft, children }: ReplyAssistantProps) {
  const [isAsking, setAsking] = useState(false)
  // The key holds the message's id, so each thread has a wish of its own.
  const [direction, setDirection] = useDraft(`reply-direction:${parent.id}`, '')
  const [draft, setDraft] = useState<ReplyDraft | null>(null)
  // Undefined without a draft and null where its sources are unknown; both hide the counts.
  const context = draft?.context

  const open = () => {
    setAsking(true)
    // An old error goes away when the user starts over, but a written draft stays until a new one
    // is really generated.
    if (draft && 'error' in draft.written) setDraft(null)
  }
  const { run: generate, isBusy: isGenerating } = useAction(async () => {
    // Takes the old card and its counts away first, so that they don't pass for the new result
    // during the wait.
    setDraft(null)
    // Failures come back as a draft with an error, so they reach the card without a catch here.
    const next = await draftThreadReply(parent, replies, direction)
    setDraft(next)
    // After a failure the box stays open with the wish in it, ready for another try.
    if ('text' in next.written) setAsking(false)
  })

  return (
    <>
      <div className="mt-1 flex flex-wrap items-center gap-x-3 gap-y-1">
        {children}
        <span className="ml-auto flex items-center gap-2 text-muted text-small">
          {context && sourcesOf(context)}
          <button
            type="button"
            {...tooltip('원본 글의 첨부(이미지·문서), 채널 맥락, 관련 Parlora 소스를 분석해 답변 초안을 생성')}
            disabled={isGenerating}
            onClick={open}
            className="-mr-1.5 inline-flex h-6 items-center gap-1.5 rounded-6 px-1.5 font-semibold text-soft transition-colors enabled:hover:bg-hover enabled:active:bg-press disabled:opacity-50 narrow:h-9"
          >
            {isGenerating ? <Spinner size={14} /> : <Sparkles size={14} aria-hidden />}
            AI 답변
          </button>
        </span>
      </div>
      {isAsking && (
        <DirectionBox
          text={direction}
          onChange={setDirection}
          isGenerating={isGenerating}
          onGenerate={generate}
          onClose={() => setAsking(false)}
        />
      )}
      {draft && <DraftCard draft={draft} onUse={onUseDraft} onClose={() => setDraft(null)} />}
    </>
  )
}

/**
 * Sources and messages are shown even at 0, attachments only above it: 0, 9 and 2 give '소스 0 · 메시지
 * 9 · 첨부 2', and without attachments the line ends after '메시지 9'.
 */
function sourcesOf({ source_snippets = 0, retrieved_messages = 0, attachments_analyzed = 0 }: NonNullable<ReplyDraft['context']>): string {
  const attachments = attachments_analyzed > 0 ? ` · 첨부 ${attachments_analyzed}` : ''
  return `소스 ${source_snippets} · 메시지 ${retrieved_messages}${attachments}`
}
