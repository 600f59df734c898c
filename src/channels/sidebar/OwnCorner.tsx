import { useState } from 'react'
import { WorldClockPanel } from '~/calendar/world-clocks/WorldClockPanel'
import { MyInfoSheet } from '~/channels/account/MyInfoSheet'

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
