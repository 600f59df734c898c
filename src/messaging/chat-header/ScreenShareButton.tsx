import { MonitorUp } from 'lucide-react'
import { useEffect, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { onDemand } from '~/foundation/on-demand/on-demand'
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
  const target = canShareScreen() ? screenShareTarget(conversation) : null
  return target && <ShareWith target={target} label={screenShareTargetLabel(conversation)} />
}

function ShareWith({ target, label }: { target: ScreenShareTarget; label: string }) {
  /** Null until it is first needed. */
  const [isIntroOpen, setIntroOpen] = useState<boolean | null>(null)
  useEffect(() => void syncScreenShareIntroPref(), [])
  const openSender = () => void api.screenShare.openSender(target)
  const share = () => {
    if (isScreenShareIntroDismissed()) openSender()
    else setIntroOpen(true)
  }
  return (
    <>
      <IconButton label="화면 공유" onClick={share}>
        <MonitorUp />
      </IconButton>

      {isIntroOpen !== null && (
        <ScreenShareIntroDialog open={isIntroOpen} onClose={() => setIntroOpen(false)} onStart={openSender} targetLabel={label} />
      )}
    </>
  )
}
