import { NotYetBuilt } from '~/foundation/not-yet-built'

export function VoiceCallLauncher() {
  return <NotYetBuilt title="음성통화" />
}
