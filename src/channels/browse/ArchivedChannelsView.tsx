import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ArchivedChannelsView() {
  return <NotYetBuilt title="보관된 채널" />
}
