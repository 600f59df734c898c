import { useEffect } from 'react'
import { dmKey } from '~/foundation/conversations/conversation-keys'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { isPhoneShell } from '~/platform/bridge/host'
import { textOf } from '~/platform/bridge/json-fields'

async function openTapped(): Promise<void> {
  const { consumePendingPushTap, parsePushNav } = await import('~/platform/notices/push-tap')
  const tap = consumePendingPushTap()
  const target = tap && parsePushNav(tap, useAppStore.getState().settings?.user_tag)
  if (!target) return
  openConversation(target.kind === 'channel' ? target.slug : dmKey(target.peer))
  // A reply stands in its thread only.
  const parent = textOf(tap.reply_to_id)
  if (parent) useAppStore.getState().openThread(parent)
}

/** Opens the conversation of a tapped push notification, also of the tap that started the app. */
export function usePushTaps(): void {
  useEffect(() => {
    if (!isPhoneShell) return
    const open = () => void openTapped()
    open()
    window.addEventListener('parlora:push-tap', open)
    return () => window.removeEventListener('parlora:push-tap', open)
  }, [])
}
