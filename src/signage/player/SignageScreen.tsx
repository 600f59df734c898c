import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function SignageScreen() {
  return <NotYetBuilt title="사이니지" />
}
