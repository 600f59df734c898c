import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { useLoad } from '~/foundation/async/use-load'
import { draftKeys, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { changedFields, isSame } from '~/foundation/edits/changed-fields'
import { toast } from '~/foundation/toast/toast'
import { useUndoNotice } from '~/foundation/toast/use-undo-notice'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { OwnStatusEntry } from '~/platform/bridge/tool-records/status-board'
import { type EntryTexts, type SectionKey, writtenSections } from '../sections'
import { fetchDraft, fetchOwnEntry, saveOwnEntry } from '../service'
import {
  appendToSection,
  applyAiDraft,
  emptyEntry,
  fillEmptyFromPrevious,
  mergeEntry,
  replacedSections,
  trimEntry,
  undoAiDraft,
  withText,
} from './entry-draft'

export type Composer = ReturnType<typeof useComposer>

const draftKeyOf = (date: string) => `board-entry:${date}`

/** Only today's entry can be written, so what was left unshared on an earlier day would never be seen again. */
export function handBackPastEntries(today: string): void {
  for (const key of draftKeys(draftKeyOf(''))) {
    if (key >= draftKeyOf(today)) continue
    const { source, ...texts } = fieldsOf(readDraft(key))
    writeDraft(key, texts)
    handBackDraft(key, '지난 날짜에 쓰고 공유하지 않은 내용입니다. 필요하면 복사해 두세요.')
  }
}

/** The user's entry of one day while it is being written. */
export function useComposer(date: string, reloadKey: object | null, onSaved: () => void, onDone: () => void) {
  const stored = useLoad(date, fetchOwnEntry)
  const refreshQuietly = useEffectEvent(() => {
    if (stored.data) void stored.refresh()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another device may have shared the entry since
  useEffect(() => refreshQuietly(), [reloadKey])
  const saved = stored.data?.update ?? null
  const typed = useRecordDraft(stored.data ? draftKeyOf(date) : '', saved ?? emptyEntry)
  // An AI draft's answer and its undo come later, and work on what has been typed by then.
  const latest = useRef(typed.fields)
  useLayoutEffect(() => {
    latest.current = typed.fields
  })
  const current = () => latest.current

  /** Answers whether anything changed. */
  function change(next: OwnStatusEntry): boolean {
    if (next === current()) return false
    // The rest stays as stored, which may have been read anew since an AI draft was asked for.
    typed.change(changedFields(current(), next))
    latest.current = next
    return true
  }

  const isOpen = useIsOpen()
  const tell = useUndoNotice()
  const aiDraft = useAction(
    async () => {
      const draft = await fetchDraft(date)
      if (!isOpen()) return
      const before = current()
      const drafted = applyAiDraft(before, draft)
      change(drafted)
      tell('내용을 다듬은 뒤 공유하세요.', 'info', draft.ai ? 'AI 초안을 채웠습니다' : '자동 요약으로 채웠습니다', {
        isOffered: replacedSections(before, drafted).length > 0,
        undo: () => change(undoAiDraft(current(), before, drafted)),
      })
    },
    { errorTitle: 'AI 초안 실패', errorText: () => '잠시 후 다시 시도하세요.' },
  )

  // The server may have what was shared without an answer. Compared with that, only what was typed since is a change.
  const unanswered = useRef<{ written: OwnStatusEntry; entry: OwnStatusEntry }[]>([])
  const share = useAction(
    async () => {
      const written = current()
      if (writtenSections(trimEntry(written)).length === 0) return void toast('내용을 입력하세요', 'warn')
      // The entry is saved whole, and a program or another device may have written into it since.
      const newest = (await fetchOwnEntry(date)).update ?? emptyEntry
      const arrived = unanswered.current.find(({ entry }) => isSame(entry, trimEntry(newest)))
      const entry = mergeEntry(arrived?.written ?? typed.opened, written, newest)
      unanswered.current.push({ written, entry })
      await saveOwnEntry(date, entry)
      unanswered.current = []
      // What was typed while the save was under way is still to be shared.
      const isDone = isSame(current(), written)
      stored.setData({ update: entry })
      typed.end(written)
      toast('오늘 업무를 공유했습니다', 'success')
      onSaved()
      if (isOpen() && isDone) onDone()
    },
    { errorTitle: '저장 실패', errorText: () => '네트워크를 확인하세요.' },
  )

  return {
    entry: typed.fields,
    typed,
    /** Until the server's entry is known nothing may be written, since sharing would replace it unseen. */
    isLoaded: stored.data !== undefined,
    hasFailed: stored.error !== undefined,
    retry: stored.reload,
    isShared: saved !== null,
    isDirty: Object.keys(typed.changes).length > 0,
    aiDraft,
    share,
    type: (key: SectionKey, text: string) => void change(withText(current(), key, text)),
    append: (key: SectionKey, text: string) => void change(appendToSection(current(), key, text)),
    fillEmpty(previous: EntryTexts) {
      if (change(fillEmptyFromPrevious(current(), previous))) toast('지난 업무를 불러왔어요. 내용을 다듬어 공유하세요.', 'info')
      else toast('이미 채워져 있어 불러올 빈 항목이 없어요.', 'warn')
    },
  }
}
