/*
 * Draws the editor window for the phase that `useCoEditing` is in: loading, locked by somebody, or
 * editing. The hook holds the text, the lock and the drafts, and this component hands it what the
 * user does. Typing goes to `write`, the button in the title to `save`, and taking over leads from
 * the locked phase through loading to editing if the lock is granted.
 */
import { Lock, Pencil } from 'lucide-react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { type CoEditingOptions, useCoEditing } from './use-co-editing'

/** Edits a stored text file, one person at a time. Each save is a new version. */
export function VaultTextCoEditor({ fileName, ...options }: CoEditingOptions & { fileName: string }) {
  // `isLockLost` does not end the editing phase. The tag and the warning strip change, but the
  // text stays in place and can still be typed into and saved.
  const { phase, text, isDirty, isLockLost, save, takeOver, write, notice } = useCoEditing(options)

  // Serves the window's own closing. The cancel button of the locked phase calls `options.onClose`
  // directly, as nothing has been typed there.
  async function close() {
    if (phase.kind === 'editing' && isDirty) {
      // Whoever declines stays in the editor, with text, draft and lock as they were.
      if (!(await askConfirmation({ title: '저장하지 않은 변경이 있습니다. 닫을까요?' }))) return
      // Typing has already written a draft, so it has to be ended here. Otherwise the text just
      // given up would come back as restored when the same version is opened again.
      notice.end()
    }
    // The lock is not released here: the hook does that when the editor unmounts, so the parent
    // has to take this component away.
    options.onClose()
  }

  return (
    <Modal
      open
      size={680}
      onClose={close}
      busy={save.isBusy}
      title={
        <span className="flex items-center gap-2 pr-2">
          <Pencil size={16} className="shrink-0 text-faint" />
          <span className="truncate">{fileName}</span>
          {phase.kind === 'editing' && (
            <>
              <Tag tone={isLockLost ? 'amber' : 'emerald'}>{isLockLost ? '편집권 인수됨' : '나만 편집 중'}</Tag>
              <Button variant="primary" size="small" className="ml-auto" busy={save.isBusy} disabled={!isDirty} onClick={() => save.run()}>
                저장
              </Button>
            </>
          )}
        </span>
      }
    >
      <div className="flex h-[calc(80*var(--vh)-80px)] flex-col justify-center gap-2">
        {isLockLost && <NoticeStrip level="warn">다른 사용자가 편집 권한을 가져갔습니다 — 저장 시 충돌할 수 있습니다.</NoticeStrip>}
        {phase.kind === 'editing' && <DraftNotice draft={notice} />}
        {phase.kind === 'loading' && <Loading />}
        {phase.kind === 'locked' && (
          <EmptyState
            tone="amber"
            icon={<Lock />}
            title={`${phase.holder}님이 편집 중입니다`}
            description={`강제로 편집 권한을 가져오면 ${phase.holder}님의 저장하지 않은 변경이 충돌할 수 있습니다.`}
            action={
              <div className="flex gap-2">
                <Button variant="plain" onClick={options.onClose}>
                  취소
                </Button>
                <Button onClick={takeOver}>편집 권한 가져오기</Button>
              </div>
            }
          />
        )}
        {phase.kind === 'editing' && (
          <textarea
            autoFocus
            aria-label="내용"
            placeholder="내용을 입력하세요…"
            spellCheck={false}
            value={text}
            onChange={(event) => write(event.target.value)}
            className="min-h-0 flex-1 resize-none rounded-8 border border-line-strong p-3 font-mono text-body outline-none placeholder:text-muted focus:border-accent"
          />
        )}
      </div>
    </Modal>
  )
}
