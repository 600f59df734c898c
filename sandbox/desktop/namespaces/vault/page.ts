/*
 * Gives the page the host's methods for stored files, and adds `open`, which is put together here
 * from a download and a look at the folder.
 */
import type { VaultBridge } from '~/platform/bridge/namespaces/desktop/library'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const host = inProcess<VaultBridge>('vault')
const { list, get, restore, addVersion, fromUpload, fromMail, remove, untrash, download } = host
const editing = { editAcquire: host.editAcquire, editHeartbeat: host.editHeartbeat, editSave: host.editSave, editRelease: host.editRelease }

/** This machine has no other applications, so it saves the file and shows its folder. */
async function open(id: string, name: string) {
  const { error } = await download(id, name)
  // After a failed download there is no file to show, so the folder is left alone and the caller
  // gets the error.
  if (!error) await api.showItemInFolder(name)
  return { error }
}

export const members: PageMembers = () => ({
  vault: { list, get, restore, addVersion, fromUpload, fromMail, remove, untrash, download, open, ...editing },
})
