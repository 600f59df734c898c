/*
 * Shows the outcome of one drafting attempt: either the error as an alert, or the text with
 * buttons to copy it or hand it to the message field. A line under the title says what the draft
 * was based on, if that is known. The card keeps no state, and neither button closes it; only the
 * close icon asks the owner to do so.
 */
import { Copy, TextCursorInput, X } from 'lucide-react'
import { copyText } from '~/foundation/actions/clipboard'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { toast } from '~/foundation/toast/toast'
import type { ThreadAiReplyContext } from '~/platform/bridge/namespaces/threads'
import type { ReplyDraft } from './thread-ai'

interface DraftCardProps {
  /**
   * Its `written` part holds either a text or an error, and the key that is present decides what
   * the card shows. Its `context` may be null, which leaves out the line of origin.
   */
  draft: ReplyDraft
  /** Puts the text into the message field. */
  onUse(text: string): void
  /**
   * The owner has to drop the draft, since the card can't hide itself.
   */
  onClose(): void
}

/** What the assistant would answer, to be copied or worked on. */
export function DraftCard({ draft: { written, context }, onUse, onClose }: DraftCardProps) {
  return (
    <section aria-label="AI 답변 초안" className="mt-2 rounded-8 border border-line p-3">
      <header className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold text-ink">AI 답변 초안</h3>
          {context && <p className="truncate text-muted text-small">{originOf(context)}</p>}
        </div>
        <IconButton size="small" label="AI 답변 닫기" onClick={onClose} className="-mt-1 -mr-1">
          <X />
        </IconButton>
      </header>
      {'error' in written ? (
        <p role="alert" className="mt-1.5 text-rose-700">
          {written.error}
        </p>
      ) : (
        <DraftText text={written.text} onUse={onUse} />
      )}
    </section>
  )
}

/**
 * Rendered only for a draft with text, so its buttons never appear beside an error.
 */
function DraftText({ text, onUse }: { text: string; onUse(text: string): void }) {
  const copy = async () => {
    // A failed copy is told by a false result, so the toast has to wait for it.
    if (await copyText(text)) toast('AI 답변 초안을 복사했습니다.', 'success')
    else toast('복사에 실패했습니다.', 'error')
  }
  const use = () => {
    // The owner gets the full text, also where the card shows only part of it and scrolls.
    onUse(text)
    toast('AI 답변 초안을 입력창에 넣었습니다.', 'success')
  }
  return (
    <>
      <p className="mt-1.5 max-h-60 overflow-y-auto whitespace-pre-wrap text-reading">{text}</p>
      <div className="mt-2 flex justify-end gap-2">
        <Button variant="plain" size="small" onClick={copy}>
          <Copy size={14} aria-hidden />
          복사
        </Button>
        <Button size="small" onClick={use}>
          <TextCursorInput size={14} aria-hidden />
          입력창에 넣기
        </Button>
      </div>
    </>
  )
}

/** What the draft was made from. */
function originOf({ channel_name, channel_slug, digest_used, model, ...read }: ThreadAiReplyContext): string {
  // Missing counts become 0, which the comparisons below turn into `false`.
  const { attachment_images = 0, attachment_documents = 0 } = read
  // The first entry has a fallback, so the line is never empty; other facts drop out when false or
  // empty. Slug 'design' without a name, a used digest, 2 images and model 'm' give 'design · 요약
  // 참조 · 이미지 2 · m'.
  const facts = [
    channel_name || channel_slug || '스레드',
    digest_used && '요약 참조',
    attachment_images > 0 && `이미지 ${attachment_images}`,
    attachment_documents > 0 && `문서 ${attachment_documents}`,
    model,
  ]
  return facts.filter(Boolean).join(' · ')
}
