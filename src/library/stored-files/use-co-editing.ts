import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { createEditLock } from '~/foundation/files/edit-lock'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'

export interface CoEditingOptions {
  fileId: string
  onClose(): void
  /** A new version was saved, or the lock given up, which lists show too. */
  onChanged(): void
}

type Phase = { kind: 'loading' } | { kind: 'editing' } | { kind: 'locked'; holder: string }

/** The text of a stored file under its edit lock, for as long as the editor is mounted. */
export function useCoEditing({ fileId, onClose, onChanged }: CoEditingOptions) {
  const editorName = useAppStore(({ settings }) => settings?.display_name || settings?.user_tag || '나')
  const [phase, setPhase] = useState<Phase>({ kind: 'loading' })
  const [draft, setDraft] = useState({ text: '', isDirty: false })
  const [isLockLost, setLockLost] = useState(false)
  const lockRef = useRef<ReturnType<typeof createEditLock>>(undefined)

  async function acquire(force: boolean) {
    const lock = lockRef.current
    if (!lock) return
    setPhase({ kind: 'loading' })
    const [outcome] = await Promise.allSettled([lock.acquire(editorName, force)])
    if (lock !== lockRef.current) return
    if (outcome.status === 'rejected') {
      toast(errorMessage(outcome.reason, '편집 시작 실패'), 'error')
      return onClose()
    }
    if (!outcome.value.ok) return setPhase({ kind: 'locked', holder: outcome.value.holder })
    setDraft({ text: outcome.value.text, isDirty: false })
    setLockLost(false)
    setPhase({ kind: 'editing' })
  }

  const begin = useEffectEvent(() => acquire(false))
  const onReleased = useEffectEvent(onChanged)
  useEffect(() => {
    const lock = createEditLock(fileId, () => setLockLost(true))
    lockRef.current = lock
    void begin()
    return () => {
      lockRef.current = undefined
      void lock.release().then(() => onReleased())
    }
  }, [fileId])

  const save = useAction(
    async () => {
      const sent = draft.text
      const reply = await lockRef.current?.save(sent)
      if (!reply) return
      if (!reply.ok) throw new Error(`저장 실패 — ${reply.holder}님이 편집 중입니다`)
      toast('저장했습니다 (새 버전)', 'success')
      // What was typed while the save was under way is not in that version.
      setDraft(({ text }) => ({ text, isDirty: text !== sent }))
      setLockLost(false)
      onChanged()
    },
    { errorText: (failure) => errorMessage(failure, '저장 실패') },
  )

  return { phase, ...draft, isLockLost, save, takeOver: () => acquire(true), write: (text: string) => setDraft({ text, isDirty: true }) }
}
