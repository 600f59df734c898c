import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { InventoryPayload } from '~/platform/bridge/card-records'

export function LibraryItemCard(_props: { item: InventoryPayload; onOpen(): void }) {
  return <NotYetBuilt />
}
