import { Component, type ReactNode, useEffect, useState } from 'react'

/** True while something is open and, so that it can leave in its own time, for `leaveMs` after. */
export function useDelayedUnmount(open: boolean, leaveMs: number): boolean {
  const [shown, setShown] = useState(open)
  if (open && !shown) setShown(true)
  useEffect(() => {
    if (open || !shown) return
    const timer = setTimeout(() => setShown(false), leaveMs)
    return () => clearTimeout(timer)
  }, [open, shown, leaveMs])
  return open || shown
}

/** Keeps what it last showed while leaving: callers often drop a dialog's content together with `open`. */
export class HeldWhileLeaving extends Component<{ leaving: boolean; children: ReactNode }> {
  override shouldComponentUpdate(next: { leaving: boolean }) {
    return !next.leaving
  }
  override render() {
    return this.props.children
  }
}
