import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { readDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useDraft } from '~/foundation/drafts/use-draft'
import { createEditLock } from '~/foundation/files/edit-lock'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf } from '~/platform/bridge/json-fields'

export interface CoEditingOptions {
  fileId: string
  onClose(): void
  /** A new version was saved, or the lock given up, which lists show too. */
  onChanged(): void
}

type Phase = { kind: 'loading' } | { kind: 'editing' } | { kind: 'locked'; holder: string }

/** What was typed, with the version it was typed into. */
const typedInto = (version: string | undefined, is: string) => ({ text: { was: version ?? '', is } })

/** Whether there is a text that was typed into this version. One that was typed into an older version can be copied. */
function takeLeftText(draftKey: string, version = ''): boolean {
  const draft = readDraft(draftKey)
  if (draft === undefined) return false
  if (fieldsOf(fieldsOf(draft).text).was === version) return true
  handBackDraft(draftKey, '그사이 새 버전이 저장되었습니다. 입력하던 내용을 복사해 두세요.')
  return false
}

const mayReplace = () =>
  askConfirmation({
    title: '그사이 다른 사람이 새 버전을 저장했습니다. 내 내용으로 바꿀까요?',
    description: '그 버전은 버전 이력에 남습니다.',
  })

/** The text of a stored file under its edit lock, for as long as the editor is mounted. */
export function useCoEditing({ fileId, onClose, onChanged }: CoEditingOptions) {
  const editorName = useAppStore(({ settings }) => settings?.display_name || settings?.user_tag || '나')
  const [phase, setPhase] = useState<Phase>({ kind: 'loading' })
  const [stored, setStored] = useState<{ text: string; version?: string }>({ text: '' })
  const [isRestored, setRestored] = useState(false)
  const [isLockLost, setLockLost] = useState(false)
  const lockRef = useRef<ReturnType<typeof createEditLock>>(undefined)
  const draftKey = `stored-text:${fileId}`
  const [{ text: typed }, setDraft, endDraft] = useDraft(draftKey, typedInto(stored.version, stored.text))
  const text = typed.is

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
    setRestored(takeLeftText(draftKey, outcome.value.version))
    setStored(outcome.value)
    setLockLost(false)
    setPhase({ kind: 'editing' })
  }

  const begin = useEffectEvent(() => acquire(false))
  const onReleased = useEffectEvent(onChanged)
  useEffect(() => {
    const lock = createEditLock(fileId, () => setLockLost(true), mayReplace)
    lockRef.current = lock
    void begin()
    return () => {
      lockRef.current = undefined
      void lock.release().then(() => onReleased())
    }
  }, [fileId])

  const save = useAction(
    async () => {
      const reply = await lockRef.current?.save(text)
      if (!reply) return
      if (!reply.ok) {
        if (reply.holder) throw new Error(`저장 실패 — ${reply.holder}님이 편집 중입니다`)
        return
      }
      toast('저장했습니다 (새 버전)', 'success')
      // What was typed while the save was under way is not in that version.
      setStored({ text, version: reply.version })
      endDraft(typedInto(stored.version, text))
      setRestored(false)
      setLockLost(false)
      onChanged()
    },
    { errorText: (failure) => errorMessage(failure, '저장 실패') },
  )

  return {
    phase,
    text,
    isDirty: text !== stored.text,
    /** The editor was opened with what was typed before. */
    isRestored,
    isLockLost,
    save,
    takeOver: () => acquire(true),
    write: (is: string) => setDraft(typedInto(stored.version, is)),
    /** Goes back to the stored text. */
    drop: () => {
      endDraft()
      setRestored(false)
    },
  }
}
