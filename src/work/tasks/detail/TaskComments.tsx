/*
 * Shows a task's comments and a box to write another. The text is a draft under the key the owner
 * gives, so it belongs to one task. Sending hands the trimmed text to the owner and clears it from
 * the box only once the owner answers that it was stored; the new comment itself arrives through
 * the comments prop.
 */
import { Send } from 'lucide-react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import type { TaskComment } from '~/platform/bridge/tool-records/tasks'
import { taskTimeAgo } from '../labels'

interface TaskCommentsProps {
  draftKey: string
  comments: TaskComment[]
  me: string
  isSending: boolean
  /** Answers whether the comment was stored. */
  onSend(text: string): Promise<boolean>
}

export function TaskComments({ draftKey, comments, me, isSending, onSend }: TaskCommentsProps) {
  const [text, setText] = useDraft(draftKey, '')
  // Blank text counts as nothing to send: it disables the button, stops send, and lets Escape
  // through to close the task.
  const toSend = text.trim()

  // Here text is what the box held when sending began, while typed is what it holds now. If "Done"
  // was sent and the box now reads "Done and more", "and more" remains. If the beginning was
  // edited meanwhile, the whole text stays. A failed send leaves the box untouched.
  async function send() {
    if (!toSend || !(await onSend(toSend))) return
    // What was typed on while the comment was under way stays.
    setText((typed) => (typed.startsWith(text) ? typed.slice(text.length).trimStart() : typed))
  }

  // Comments are keyed by their place, which holds as long as new ones are added at the end.
  return (
    <DetailSection title={`댓글 (${comments.length})`}>
      {comments.length === 0 && <p className="text-muted">아직 댓글이 없습니다.</p>}
      <ul className="max-w-170 space-y-3">
        {comments.map((comment, place) => (
          <Comment key={place} comment={comment} isMine={comment.actor_tag === me} />
        ))}
      </ul>
      <div className="mt-4 flex max-w-170 items-end gap-2">
        <GrowingTextArea
          aria-label="댓글"
          placeholder="댓글을 입력하세요 (⌘+Enter 로 등록)"
          className="field field-tall max-h-30 min-w-0 py-1.25! narrow:min-h-11 narrow:py-2.75!"
          value={text}
          onChange={(event) => setText(event.target.value)}
          onKeyDown={(event) => {
            // Escape closes the task only while no comment is being written.
            if (toSend && consumeEscape(event)) return
            if (!isCommandEnter(event)) return
            // Keeps the key press from also acting on the text in the box.
            event.preventDefault()
            void send()
          }}
        />
        <Button icon={<Send size={14} />} busy={isSending} disabled={!toSend} onClick={() => void send()}>
          등록
        </Button>
      </div>
    </DetailSection>
  )
}

function Comment({ comment, isMine }: { comment: TaskComment; isMine: boolean }) {
  const age = useTimeText(() => taskTimeAgo(comment.at))
  // Destructuring a string takes its first whole character, so "qa.team" gives "Q". An empty tag
  // yields nothing and falls back to "?".
  const [initial = '?'] = comment.actor_tag.toUpperCase()
  return (
    <li className="flex gap-2.5">
      <span
        aria-hidden="true"
        className={classes(
          'grid size-7 shrink-0 place-items-center rounded-full font-semibold text-caption',
          isMine ? 'bg-accent text-white' : 'bg-avatar text-avatar-ink',
        )}
      >
        {initial}
      </span>
      <div className="min-w-0">
        <span className={classes('font-semibold', isMine ? 'text-accent-ink' : 'text-ink')}>{isMine ? '나' : comment.actor_tag}</span>
        <span className="ml-2 text-muted text-small">{age}</span>
        <p className="whitespace-pre-wrap">{comment.text}</p>
      </div>
    </li>
  )
}
