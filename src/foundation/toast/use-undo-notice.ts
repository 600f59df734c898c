import { useEffect, useState } from 'react'
import { dismissToast, getToasts, type ToastLevel, takeBackToast, toast } from './toast'

export interface Undo {
  /** Whether something was lost that its user may want back. */
  isOffered: boolean
  undo(): void
}

/** Notices with "실행 취소", which takes back all changes that its notice counts, and whatever was changed since: the newest first. */
export function createUndoNotice() {
  let steps: { notice: number; undo(): void }[] = []
  function undoFrom(notice: number) {
    for (const step of steps.splice(steps.findIndex((one) => one.notice === notice)).toReversed()) {
      step.undo()
      takeBackToast(step.notice)
    }
  }
  return {
    show(message: string, level: ToastLevel, title: string | undefined, { isOffered, undo }: Undo): void {
      const action = { label: '실행 취소', onClick: () => undoFrom(notice) }
      const notice = toast(message, level, { title, action: isOffered ? action : undefined })
      steps.push({ notice, undo })
      // What came before the oldest notice on the screen can't be taken back any more.
      steps = steps.slice(steps.findIndex((step) => getToasts().some(({ id }) => id === step.notice)))
    },
    /** Takes away what no longer fits what is on the screen. */
    withdraw(): void {
      for (const { notice } of steps) dismissToast(notice)
      steps = []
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
