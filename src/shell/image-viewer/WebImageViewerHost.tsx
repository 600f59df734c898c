import { NotYetBuilt } from '~/foundation/not-yet-built'

export function WebImageViewerHost() {
  return <NotYetBuilt />
}
