import { useEffect, useState } from 'react'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { SharingBar } from './sender/SharingBar'
import { StartScreen } from './sender/StartScreen'
import { readConversation } from './sharing/conversation'
import { initialShareState, ScreenShare, type ShareMode } from './sharing/screen-share'

/** Shares a screen: first the choice of what, with whom and how well; then a small bar until the share is stopped. */
export function ScreenShareSenderWindow() {
  const [conversation] = useState(() => readConversation(location.hash))
  const [state, setState] = useState(initialShareState)
  const [share] = useState(() => new ScreenShare(conversation, setState))
  const [mode, setMode] = useState<ShareMode>('conversation')
  useEffect(() => endWithWindow(() => share.end()), [share])
  useEffect(() => {
    if (state.isSharing) void api.screenShare.setSenderCompact(true)
  }, [state.isSharing])

  if (state.isSharing) return <SharingBar share={share} state={state} mode={mode} conversation={conversation} />
  return (
    <StartScreen
      conversation={conversation}
      state={state}
      onStart={(choice) => {
        setMode(choice.mode)
        return share.start(choice)
      }}
    />
  )
}
