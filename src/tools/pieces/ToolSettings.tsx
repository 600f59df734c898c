/*
 * Lays out a settings screen: a header with a way back, and below it whatever controls the tool
 * passes in. It keeps no state of its own and has no button to save or discard.
 */
import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useEscape } from '~/foundation/kit/layers/keys'

interface ToolSettingsProps {
  icon: ReactNode
  title: string
  onClose(): void
  /** Each change of them holds at once. */
  children: ReactNode
}

/** The settings of a tool, over its view. */
export function ToolSettings({ icon, title, onClose, children }: ToolSettingsProps) {
  // Gives the Escape key the same callback as the back button; the owner decides what closing
  // means.
  useEscape(true, onClose)
  return (
    <div className="max-w-160 space-y-4 px-5 pt-2 pb-6 narrow:px-4">
      <header className="-ml-1.5 flex items-center gap-1">
        <IconButton label="뒤로" onClick={onClose}>
          <ArrowLeft />
        </IconButton>
        <span className="flex text-accent *:[svg]:size-4.5">{icon}</span>
        <h2 className="ml-1 text-heading text-ink">{title}</h2>
      </header>
      {children}
    </div>
  )
}
