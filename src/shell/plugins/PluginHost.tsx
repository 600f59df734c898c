import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface PluginHostProps {
  pluginId: string
  onClose(): void
}

export function PluginHost(_: PluginHostProps) {
  return <NotYetBuilt title="플러그인" />
}
