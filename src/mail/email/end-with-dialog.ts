import { createContext, useContext, useEffect, useEffectEvent, useState } from 'react'

const FormsInDialog = createContext(new Set<() => void>())

/** For a dialog with forms of its own inside: closing it is "취소" for each of them. */
export function useFormsInDialog() {
  const [forms] = useState(() => new Set<() => void>())
  const endForms = () => {
    for (const end of forms) end()
  }
  return { FormsInDialog, forms, endForms }
}

/** Ends the form's draft when the dialog around it is closed. */
export function useEndWithDialog(end: () => void): void {
  const forms = useContext(FormsInDialog)
  const endNow = useEffectEvent(end)
  useEffect(() => {
    const listed = () => endNow()
    forms.add(listed)
    return () => void forms.delete(listed)
  }, [forms])
}
