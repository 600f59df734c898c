import { useId } from 'react'
import { useCopied } from '~/foundation/actions/use-copied'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'

export interface HostNoteProps {
  ip: string
  note: string
  /** Answers with what a colleague has written in place of the note that was seen; then nothing is saved. */
  onSave(note: string, seen: string): Promise<string | undefined>
}

interface Typed {
  text: string
  /** The note that it is to replace. */
  seen: string
  /** A colleague wrote that one meanwhile. */
  isTheirs?: boolean
}

/** The note of a device. What is typed stays in the field until it is saved, also when a colleague changes the note meanwhile. */
export function HostNote({ ip, note, onSave }: HostNoteProps) {
  const [typed, setTyped, endTyped, notice] = useDraft<Typed | null>(`ip-scanner-note:${ip}`, null)
  const { copied: isSaved, markCopied: markSaved } = useCopied()
  const savedId = useId()
  const { text, seen, isTheirs }: Typed = typed ?? { text: note, seen: note }
  const save = useAction(
    async () => {
      const newer = await onSave(text.trim(), seen)
      if (newer !== undefined) return setTyped({ text, seen: newer, isTheirs: true })
      endTyped()
      markSaved()
    },
    { errorTitle: '메모 저장 실패' },
  )
  return (
    <div>
      <DraftNotice className="mb-2" draft={notice} />
      <TextArea
        label="메모"
        rows={3}
        placeholder="이 호스트는 무엇인가요?"
        value={text}
        readOnly={save.isBusy}
        aria-describedby={isSaved ? savedId : undefined}
        onChange={({ target }) => setTyped(target.value === note ? null : { text: target.value, seen, isTheirs })}
      />
      {isTheirs && seen !== text && (
        <NoticeStrip level="warn" className="mt-2" title="동료가 메모를 먼저 바꿨습니다. 다시 저장하면 아래 글을 대신합니다.">
          <p className="whitespace-pre-wrap break-words">{seen || '(빈 메모)'}</p>
        </NoticeStrip>
      )}
      <div className="mt-2 flex items-center gap-2">
        <Button busy={save.isBusy} onClick={() => void save.run()}>
          메모 저장
        </Button>
        {isSaved && (
          <span id={savedId} role="status" className="text-emerald-700 text-small">
            저장됨
          </span>
        )}
      </div>
    </div>
  )
}
