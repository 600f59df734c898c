import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { draftKeys, endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { createEditLock } from '~/foundation/files/edit-lock'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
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

const draftKeyOf = (fileId: string, version = '') => `stored-text:${fileId}:${version}`

const mayReplace = () =>
  askConfirmation({
    title: '그사이 다른 사람이 새 버전을 저장했습니다. 내 내용으로 바꿀까요?',
    description: '그 버전은 버전 이력에 남습니다.',
  })

/**
 * The text of a stored file under its edit lock, for as long as the editor is mounted. What is typed is kept as a draft of the
 * version that it was typed into. Each window shows its own text: another one may have the same file open, also in a newer version.
 */
export function useCoEditing({ fileId, onClose, onChanged }: CoEditingOptions) {
  const editorName = useAppStore(({ settings }) => settings?.display_name || settings?.user_tag || '나')
  const [phase, setPhase] = useState<Phase>({ kind: 'loading' })
  const [stored, setStored] = useState<{ text: string; version?: string }>({ text: '' })
  const [text, setText] = useState('')
  const [isRestored, setRestored] = useState(false)
  /** What was typed into other versions, by draft. */
  const [overruled, setOverruled] = useState<Record<string, unknown>>({})
  const [isLockLost, setLockLost] = useState(false)
  const lockRef = useRef<ReturnType<typeof createEditLock>>(undefined)
  const draftKey = draftKeyOf(fileId, stored.version)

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
    const key = draftKeyOf(fileId, outcome.value.version)
    const left = readDraft(key)
    setStored(outcome.value)
    setText(typeof left === 'string' ? left : outcome.value.text)
    setRestored(left !== undefined)
    const others = draftKeys(draftKeyOf(fileId)).filter((other) => other !== key)
    setOverruled(Object.fromEntries(others.map((other) => [other, readDraft(other)])))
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
      setStored({ text, version: reply.version })
      const typed = readDraft(draftKey)
      endDraft(draftKey)
      // What was typed while the save was under way is not in that version.
      if (typed !== undefined && typed !== text) writeDraft(draftKeyOf(fileId, reply.version), typed)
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
    isLockLost,
    save,
    takeOver: () => acquire(true),
    write(typed: string) {
      setText(typed)
      if (typed === stored.text) endDraft(draftKey)
      else writeDraft(draftKey, typed)
    },
    notice: {
      isRestored,
      /** Goes back to the stored text. */
      end() {
        setText(stored.text)
        endDraft(draftKey)
        setRestored(false)
      },
      overruled,
      endOverruled() {
        Object.keys(overruled).forEach(endDraft)
        setOverruled({})
      },
    },
  }
}
