import { NotYetBuilt } from '~/foundation/not-yet-built'

export function SignageScreen() {
  return <NotYetBuilt title="사이니지" />
}
