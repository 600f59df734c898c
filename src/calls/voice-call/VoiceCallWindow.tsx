import { NotYetBuilt } from '~/foundation/not-yet-built'

export function VoiceCallWindow() {
  return <NotYetBuilt title="음성통화" />
}
