/*
 * Keeps one ScreenShare for as long as the component is mounted and draws from the state it
 * reports through setState. The start screen passes its choice to share.start, and once isSharing
 * is true the bar replaces it and the host is asked for a compact window.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { endWithWindow } from '~/foundation/window/end-with-window'
import { SharingBar } from './sender/SharingBar'
import { StartScreen } from './sender/StartScreen'
import { readConversation } from './sharing/conversation'
import { initialShareState, ScreenShare, type ShareMode } from './sharing/screen-share'

/** Shares a screen: first the choice of what, with whom and how well; then a small bar until the share is stopped. */
export function ScreenShareSenderWindow() {
  const [conversation] = useState(() => readConversation(location.hash))
  const [state, setState] = useState(initialShareState)
  // The initialiser runs on mount, not on each render, so a redraw never makes a second share.
  const [share] = useState(() => new ScreenShare(conversation, setState))
  const [mode, setMode] = useState<ShareMode>('conversation')
  useEffect(() => endWithWindow(() => share.end()), [share])
  useEffect(() => {
    if (state.isSharing) void api.screenShare.setSenderCompact(true)
  }, [state.isSharing])
  const stop = () => {
    share.end()
    void api.screenShare.closeSender()
  }
  const stopWithSource = useEffectEvent(stop)
  useEffect(() => {
    // The shared window was closed.
    const [picture] = state.capture?.getVideoTracks() ?? []
    // A track fires no 'ended' when the page itself calls stop() on it, so this hears only endings
    // from outside.
    picture?.addEventListener('ended', stopWithSource)
    return () => picture?.removeEventListener('ended', stopWithSource)
  }, [state.capture])

  if (state.isSharing) return <SharingBar share={share} state={state} mode={mode} conversation={conversation} onStop={stop} />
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
