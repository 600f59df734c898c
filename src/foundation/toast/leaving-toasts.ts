import { useEffect, useState, useSyncExternalStore } from 'react'
import { getToasts, subscribeToasts, type ToastItemRecord } from './toast'

export interface ShownToast {
  item: ToastItemRecord
  leaving: boolean
}

/** The listed toasts, with those just dismissed still in their places. */
export function withLeaving(shown: readonly ShownToast[], items: readonly ToastItemRecord[]): ShownToast[] {
  const listed = new Map(items.map((item) => [item.id, item]))
  const kept = shown.map((toast) => {
    const item = listed.get(toast.item.id)
    listed.delete(toast.item.id)
    return item ? { item, leaving: false } : { item: toast.item, leaving: true }
  })
  return [...kept, ...[...listed.values()].map((item) => ({ item, leaving: false }))]
}

/** The window's toasts, oldest first; a dismissed one stays for `leaveMs` to leave in its own time. */
export function useShownToasts(leaveMs: number): readonly ShownToast[] {
  const items = useSyncExternalStore(subscribeToasts, getToasts)
  const [state, setState] = useState(() => ({ items, shown: withLeaving([], items) }))
  if (state.items !== items) setState({ items, shown: withLeaving(state.shown, items) })
  const { shown } = state
  useEffect(() => {
    if (!shown.some((toast) => toast.leaving)) return
    const timer = setTimeout(() => setState((now) => ({ ...now, shown: now.shown.filter((toast) => !toast.leaving) })), leaveMs)
    return () => clearTimeout(timer)
  }, [shown, leaveMs])
  return shown
}
