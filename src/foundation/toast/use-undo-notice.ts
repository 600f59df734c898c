import { useEffect, useRef } from 'react'
import { dismissToast, type ToastLevel, toast } from './toast'

export interface Undo {
  /** Whether something was lost that its user may want back. */
  isOffered: boolean
  undo(): void
}

/**
 * Shows a notice with "실행 취소", which goes with its element, and earlier when `scope` changes. A notice that counts several
 * changes takes them all back, the newest first.
 */
export function useUndoNotice(scope?: string) {
  const shown = useRef<{ notice?: number; isOffered: boolean; undos: (() => void)[] }>({ isOffered: false, undos: [] })
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was changed is no longer on the screen
  useEffect(() => {
    return () => {
      const { notice, isOffered } = shown.current
      if (notice !== undefined && isOffered) dismissToast(notice)
    }
  }, [scope])

  return (message: string, level: ToastLevel, title: string | undefined, { isOffered, undo }: Undo): void => {
    const undoAll = () => {
      for (const step of shown.current.undos.toReversed()) step()
    }
    const notice = toast(message, level, { title, action: isOffered ? { label: '실행 취소', onClick: undoAll } : undefined })
    const before = shown.current.notice === notice ? shown.current : undefined
    shown.current = { notice, isOffered: isOffered || before?.isOffered === true, undos: [...(before?.undos ?? []), undo] }
  }
}
