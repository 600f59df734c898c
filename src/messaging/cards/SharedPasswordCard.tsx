import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { SecretCard } from '~/platform/bridge/card-records'

export function SharedPasswordCard(_props: { secret: SecretCard; onOpen(): void }) {
  return <NotYetBuilt />
}
