import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ThreadInboxPage() {
  return <NotYetBuilt title="스레드" />
}
