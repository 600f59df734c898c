import { useState } from 'react'
import { MyInfoSheet } from '~/channels/account/MyInfoSheet'
import { onDemand } from '~/foundation/on-demand/on-demand'

const WorldClockPanel = onDemand(async () => (await import('~/calendar/world-clocks/WorldClockPanel')).WorldClockPanel, 'dialog')

interface OwnCornerProps {
  onClose(): void
  onOpenSettings(): void
}

/** On the narrow layout: the sheet about the user, and the world clocks that it can show in full. */
export function OwnCorner({ onClose, onOpenSettings }: OwnCornerProps) {
  const [areClocksOpen, setAreClocksOpen] = useState(false)
  if (areClocksOpen) return <WorldClockPanel onClose={onClose} />
  return <MyInfoSheet open onClose={onClose} onOpenSettings={onOpenSettings} onExpandClocks={() => setAreClocksOpen(true)} />
}
