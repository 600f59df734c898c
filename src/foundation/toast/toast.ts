/** How a notice looks and how long it stays by itself. */
export type ToastLevel = 'info' | 'success' | 'warn' | 'error'

export interface ToastAction {
  label: string
  onClick(): void
}

export interface ToastItemRecord {
  id: number
  level: ToastLevel
  title?: string
  message: string
  copyable: boolean
  /** Milliseconds until it closes itself; 0 stays until closed. */
  duration: number
  action?: ToastAction
  /** How many equal notices the card stands for. */
  count: number
  /** Title, level and message as they were at first. */
  dedupKey: string
}

interface ToastOptions {
  title?: string
  /** Errors can be copied unless told otherwise. */
  copyable?: boolean
  /** 0 stays until closed. */
  duration?: number | null
  action?: ToastAction
}

/** Oldest first. Every change replaces the list. */
let items: readonly ToastItemRecord[] = []
let nextId = 1
const listeners = new Set<() => void>()
const closeTimers = new Map<number, ReturnType<typeof setTimeout>>()

function setItems(next: readonly ToastItemRecord[]) {
  items = next
  for (const listener of [...listeners]) listener()
}

function defaultDuration(level: ToastLevel, options: ToastOptions): number {
  if (level === 'error') return 0
  return options.action ? 7000 : 4000
}

/**
 * Shows a notice about the outcome of an action. An equal one still on screen counts up instead. Errors stay until the
 * user closes them. Returns the id for `updateToast` and `dismissToast`.
 */
export function toast(message: string, level: ToastLevel = 'info', options: ToastOptions = {}): number {
  const duration = options.duration ?? defaultDuration(level, options)
  const dedupKey = `${options.title ?? ''}|${level}|${message}`
  const equal = items.find((item) => item.dedupKey === dedupKey)
  if (equal) {
    const merged = { ...equal, count: equal.count + 1, action: options.action ?? equal.action }
    setItems(items.map((item) => (item === equal ? merged : item)))
    startCloseTimer(equal.id, duration)
    return equal.id
  }
  const id = nextId++
  const { title, action, copyable = level === 'error' } = options
  setItems([...items, { id, level, title, message, copyable, duration, action, count: 1, dedupKey }])
  startCloseTimer(id, duration)
  return id
}

function startCloseTimer(id: number, duration: number) {
  stopCloseTimer(id)
  if (duration > 0) closeTimers.set(id, setTimeout(dismissToast, duration, id))
}

function stopCloseTimer(id: number) {
  clearTimeout(closeTimers.get(id))
  closeTimers.delete(id)
}

export function dismissToast(id: number): void {
  stopCloseTimer(id)
  setItems(items.filter((item) => item.id !== id))
}

export function clearToasts(): void {
  for (const { id } of items) dismissToast(id)
}

/** Takes back one of the equal notices that a card stands for, and with the last of them the card. */
export function takeBackToast(id: number): void {
  const count = items.find((item) => item.id === id)?.count ?? 1
  if (count > 1) updateToast(id, { count: count - 1 })
  else dismissToast(id)
}

/** Rewrites a notice in place, for progress. Its time and what counts as equal to it stay as they were. */
export function updateToast(id: number, patch: Partial<Omit<ToastItemRecord, 'id' | 'dedupKey'>>): void {
  setItems(items.map((item) => (item.id === id ? { ...item, ...patch } : item)))
}

export function subscribeToasts(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function getToasts(): readonly ToastItemRecord[] {
  return items
}

declare global {
  var __toast: typeof toast | undefined
}
globalThis.__toast = toast
