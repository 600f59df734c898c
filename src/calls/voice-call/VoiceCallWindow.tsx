import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function VoiceCallWindow() {
  return <NotYetBuilt title="음성통화" />
}
