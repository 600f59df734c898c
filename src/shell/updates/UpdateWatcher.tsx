/*
 * Connects the update events to the dialogs for as long as it is mounted. A failure passed on by
 * `followUpdates` is kept in state and opens the error dialog until it is closed; the password
 * dialog opens itself on a window event, so it has to be mounted beforehand.
 */
import { useEffect, useState } from 'react'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { followScreenUpdates } from '~/shell/live-update/screen-update-notices'
import { AdminPasswordInstallDialog } from './AdminPasswordInstallDialog'
import { UpdateDialog } from './UpdateDialog'
import { followUpdates } from './update-notices'

/** Turns what the desktop host tells of updates into notices. Other hosts tell nothing. */
export function UpdateWatcher() {
  const [failure, setFailure] = useState<UpdateState | null>(null)
  useEffect(() => followUpdates(setFailure), [])
  useEffect(() => followScreenUpdates(), [])
  return (
    <>
      <UpdateDialog open={failure !== null} state={failure} onClose={() => setFailure(null)} />
      <AdminPasswordInstallDialog />
    </>
  )
}
