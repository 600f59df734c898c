import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function MeetingRoomDisplay() {
  return <NotYetBuilt title="회의실 디스플레이" />
}
