import { useEffect, useState } from 'react'
import { dismissToast, type ToastLevel, toast } from './toast'

export interface Undo {
  /** Whether something was lost that its user may want back. */
  isOffered: boolean
  undo(): void
}

/** A notice with "실행 취소". One that counts several changes takes them all back, the newest first. */
export function createUndoNotice() {
  let shown: { notice?: number; isOffered: boolean; undos: (() => void)[] } = { isOffered: false, undos: [] }
  const undoAll = () => {
    for (const step of shown.undos.toReversed()) step()
  }
  return {
    show(message: string, level: ToastLevel, title: string | undefined, { isOffered, undo }: Undo): void {
      const notice = toast(message, level, { title, action: isOffered ? { label: '실행 취소', onClick: undoAll } : undefined })
      const before = shown.notice === notice ? shown : undefined
      shown = { notice, isOffered: isOffered || before?.isOffered === true, undos: [...(before?.undos ?? []), undo] }
    },
    /** Takes away an offer that no longer fits what is on the screen. */
    withdraw(): void {
      if (shown.notice !== undefined && shown.isOffered) dismissToast(shown.notice)
    },
  }
}

/** Shows such notices, which go with their element, and earlier when `scope` changes. */
export function useUndoNotice(scope?: string) {
  const [notice] = useState(createUndoNotice)
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was changed is no longer on the screen
  useEffect(() => notice.withdraw, [scope])
  return notice.show
}
