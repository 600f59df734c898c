import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import { pushRecentChannel } from '~/foundation/conversations/recent-channels'
import { useAppStore } from '~/foundation/store/app-store'

/**
 * Notes every conversation that becomes the current one, for the quick ways back to it. To run as long as the window is
 * in use: on the narrow layout no sidebar is there while a conversation is. Returns what ends it.
 */
export function recordVisits(): () => void {
  const record = ({ currentChannel } = useAppStore.getState()) => {
    if (currentChannel !== directInboxKey) pushRecentChannel(currentChannel)
  }
  record()
  return useAppStore.subscribe(record)
}
