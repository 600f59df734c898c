import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface PluginMarketDialogProps {
  open: boolean
  onClose(): void
}

/** Where the user finds, installs, updates and removes plugins from outside. */
export function PluginMarketDialog(_: PluginMarketDialogProps) {
  return <NotYetBuilt />
}
