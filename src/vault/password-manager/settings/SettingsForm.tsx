import type { ReactNode } from 'react'

interface SettingsFormProps {
  /** Named by the button that sends it, in the dialog's footer. While that is disabled, Enter does nothing either. */
  id: string
  onSubmit(): void
  children: ReactNode
}

export function SettingsForm({ id, onSubmit, children }: SettingsFormProps) {
  return (
    <form
      id={id}
      className="flex flex-col gap-3"
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
    >
      {children}
    </form>
  )
}
