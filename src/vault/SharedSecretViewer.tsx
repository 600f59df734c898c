import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { SecretCard } from '~/platform/bridge/card-records'

export function SharedSecretViewer(_props: { secret: SecretCard; onClose(): void }) {
  return <NotYetBuilt />
}
