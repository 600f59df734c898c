import { useId, useState } from 'react'
import { useCopied } from '~/foundation/actions/use-copied'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextArea } from '~/foundation/kit/fields/TextArea'

interface HostNoteProps {
  /** Only what it is at first: a colleague's change does not take away what is being typed. */
  note: string
  onSave(note: string): Promise<void>
}

export function HostNote({ note, onSave }: HostNoteProps) {
  const [text, setText] = useState(note)
  const { copied: isSaved, markCopied: markSaved } = useCopied()
  const save = useAction(onSave, { errorTitle: '메모 저장 실패' })
  const savedId = useId()
  return (
    <div>
      <TextArea
        label="메모"
        rows={3}
        placeholder="이 호스트는 무엇인가요?"
        value={text}
        aria-describedby={isSaved ? savedId : undefined}
        onChange={(event) => setText(event.target.value)}
      />
      <div className="mt-2 flex items-center gap-2">
        <Button busy={save.isBusy} onClick={async () => (await save.run(text.trim())) && markSaved()}>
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
