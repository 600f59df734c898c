import { NotYetBuilt } from '~/foundation/not-yet-built'

export function DirectMessagesView() {
  return <NotYetBuilt title="다이렉트 메시지" />
}
