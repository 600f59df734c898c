/*
 * Offers a button that opens the sender window for the current conversation, with an introduction
 * before it unless the user has dismissed that. The outer component settles whether there is
 * anything to share with, and the inner one holds the state and the sync of the stored choice.
 * Both ways to the sender window report a refused window in the same manner.
 */
import { MonitorUp } from 'lucide-react'
import { useEffect, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import { isScreenShareIntroDismissed, syncScreenShareIntroPref } from './screen-share-intro'
import {
  canShareScreen,
  type ScreenShareTarget,
  type SharingConversation,
  screenShareTarget,
  screenShareTargetLabel,
} from './screen-share-target'

const ScreenShareIntroDialog = onDemand(async () => (await import('./ScreenShareIntroDialog')).ScreenShareIntroDialog, 'dialog')

/** Offers to share the screen with the conversation, where this host can do so. */
export function ScreenShareButton(conversation: SharingConversation) {
  // Null for a host that cannot share as well as for a conversation without anybody. ShareWith is
  // then not mounted, so its effect does not run either.
  const target = canShareScreen() ? screenShareTarget(conversation) : null
  return target && <ShareWith target={target} label={screenShareTargetLabel(conversation)} />
}

interface ShareWithProps {
  target: ScreenShareTarget
  label: string
}

function ShareWith({ target, label }: ShareWithProps) {
  /** With whom it was begun; a notice can open another conversation below the introduction. Null until it is first needed. */
  const [begun, setBegun] = useState<ShareWithProps | null>(null)
  // Kept apart from begun, so closing leaves the dialog mounted with its last target and label.
  const [isIntroOpen, setIntroOpen] = useState(false)
  // The void drops the promise, since an effect may return nothing but a cleanup function.
  useEffect(() => void syncScreenShareIntroPref(), [])
  const share = () => {
    // Read at the click and not at render, so a choice that the sync brought in after mounting
    // already counts.
    if (isScreenShareIntroDismissed()) return reportRefusedWindow(api.screenShare.openSender(target))
    setBegun({ target, label })
    setIntroOpen(true)
  }
  return (
    <>
      <IconButton label="화면 공유" onClick={share}>
        <MonitorUp />
      </IconButton>

      {begun && (
        <ScreenShareIntroDialog
          open={isIntroOpen}
          onClose={() => setIntroOpen(false)}
          onStart={() => reportRefusedWindow(api.screenShare.openSender(begun.target))}
          targetLabel={begun.label}
        />
      )}
    </>
  )
}
