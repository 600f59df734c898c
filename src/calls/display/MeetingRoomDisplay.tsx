import { NotYetBuilt } from '~/foundation/not-yet-built'

export function MeetingRoomDisplay() {
  return <NotYetBuilt title="회의실 디스플레이" />
}
