/*
 * Offers the library's members to the page straight from the host process. The nested
 * `collections` have a namespace of their own there, so they are put together here.
 */
import type { InventoryBridge } from '~/platform/bridge/namespaces/desktop/library'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const host = inProcess<InventoryBridge>('inventory')
const { list, get, create, patch, setVisibility, share, remove, download, onChanged } = host
const collections = inProcess<InventoryBridge['collections']>('inventory.collections')

export const members: PageMembers = () => ({
  inventory: { list, get, create, patch, setVisibility, share, remove, download, onChanged, collections },
})
