import { useEffect, useEffectEvent, useRef, useState } from 'react'

export type ConfirmHandler = () => unknown

/**
 * Runs a confirmation once, however often it is asked for, and then calls `onDone`. A failure leaves the question open and
 * goes on to the caller. When the question was closed meanwhile, a late end changes nothing any more.
 */
export function useConfirmation(open: boolean, onConfirm: ConfirmHandler, onDone: () => void) {
  const [busy, setBusy] = useState(false)
  const running = useRef<symbol>(undefined)

  useEffect(() => {
    if (!open) return
    return () => {
      running.current = undefined
      setBusy(false)
    }
  }, [open])

  const confirm = () => {
    if (running.current) return
    const run = Symbol()
    running.current = run
    setBusy(true)
    const isCurrent = () => running.current === run
    void callAsync(onConfirm)
      .then(() => {
        if (isCurrent()) onDone()
      })
      .finally(() => {
        if (!isCurrent()) return
        running.current = undefined
        setBusy(false)
      })
  }
  return { busy, confirm }
}

async function callAsync(handler: ConfirmHandler) {
  await handler()
}

/** Enter confirms from anywhere, except where it has a meaning of its own: in a text area, and on any other button. */
export function useEnterConfirms(open: boolean, confirm: () => void) {
  const press = useEffectEvent(confirm)
  useEffect(() => {
    if (!open) return
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== 'Enter' || event.isComposing || event.defaultPrevented) return
      const target = event.target instanceof Element ? event.target : null
      if (target?.closest('textarea, [contenteditable="true"], a[href], button:not([data-confirm])')) return
      event.preventDefault()
      // A key still held from opening the question is no answer to it.
      if (!event.repeat) press()
    }
    document.addEventListener('keydown', onKeyDown)
    return () => document.removeEventListener('keydown', onKeyDown)
  }, [open])
}
