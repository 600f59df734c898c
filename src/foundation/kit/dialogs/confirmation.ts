import { useEffect, useRef, useState } from 'react'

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
