import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function VoiceCallLauncher() {
  return <NotYetBuilt title="음성통화" />
}
