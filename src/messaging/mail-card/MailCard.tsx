import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MailCardPayload } from '~/platform/bridge/card-records'

export function MailCard(_props: { card: MailCardPayload }) {
  return <NotYetBuilt />
}
