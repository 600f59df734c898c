import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { VaultFilePayload } from '~/platform/bridge/card-records'

export function VaultFileCard(_props: { file: VaultFilePayload }) {
  return <NotYetBuilt />
}
