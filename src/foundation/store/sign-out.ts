import { useAppStore } from './app-store'

/** Drops what belonged to the user who signed out, so that the next one at this device finds none of it. */
export function forgetConversations(): void {
  useAppStore.setState({
    channels: [],
    subscriptions: [],
    unreadByChannel: {},
    totalByChannel: {},
    mentionByChannel: {},
    messages: [],
    threadReplies: {},
    threadOpen: null,
    directConversations: [],
    dmPanelPeer: null,
  })
  useAppStore.getState().setCurrentChannel(null)
}
