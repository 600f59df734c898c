import { useEffect, useEffectEvent } from 'react'

const openForms = new Set<() => void>()

/** For a dialog with forms of its own inside: closing it is "취소" for each of them. */
export function endOpenForms(): void {
  for (const end of openForms) end()
}

/** Ends the form's draft when the dialog around it is closed. */
export function useEndWithDialog(end: () => void): void {
  const endNow = useEffectEvent(end)
  useEffect(() => {
    const listed = () => endNow()
    openForms.add(listed)
    return () => void openForms.delete(listed)
  }, [])
}
