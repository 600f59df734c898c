import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export interface SshSessionWindowProps {
  sessionId: string
  label: string
}

export function SshSessionWindow(_: SshSessionWindowProps) {
  return <NotYetBuilt title="SSH 터미널" />
}
