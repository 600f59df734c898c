import type { NavigationActions, RecordActions, Slice } from '../state'

export const navigationActions: Slice<NavigationActions> = (set, get) => ({
  setCurrentChannel: (key) => {
    set({ currentChannel: key, view: 'channel' })
    if (key) get().hydrateChannelCounts(key)
  },
  openChannelInPlace: (key) => {
    set({ currentChannel: key })
    get().hydrateChannelCounts(key)
  },
  setCurrentPlugin: (id) => set({ currentPlugin: id, view: id ? 'plugin' : 'channel' }),
  setView: (view) => set({ view }),
  openBrowseWithQuery: (query) => set({ view: 'browse', browseInitialQuery: query }),
  consumeBrowseInitialQuery: () => {
    const query = get().browseInitialQuery
    set({ browseInitialQuery: null })
    return query
  },
  setPluginInitArg: (arg) => set({ pluginInitArg: arg }),
  consumePluginInitArg: (pluginId) => {
    const waiting = get().pluginInitArg
    if (waiting?.plugin_id !== pluginId) return null
    set({ pluginInitArg: null })
    return waiting.arg
  },
  setPendingScrollMessageId: (id, message) => set({ pendingScrollMessageId: id, pendingScrollMessage: message ?? null }),
  setPendingScrollMatch: (match) => set({ pendingScrollMatch: match }),
  setPendingScrollReplyId: (id) => set({ pendingScrollReplyId: id }),
  setImageViewerRequest: (request) => set({ imageViewerRequest: request }),
  openUserCard: (tag, anchor) => set({ userCard: { tag, anchor } }),
  closeUserCard: () => set({ userCard: null }),
  openDmPanel: (peer) => set({ dmPanelPeer: peer }),
  closeDmPanel: () => set({ dmPanelPeer: null }),
})

export const recordActions: Slice<RecordActions> = (set) => ({
  setSettings: (settings) => set({ settings }),
  setSubscriptions: (subscriptions) => set({ subscriptions }),
  setConnection: (connection) => set({ connection }),
  setZoomFactor: (zoomFactor) => set({ zoomFactor }),
  mergeProfiles: (profiles) =>
    set((state) => {
      const known = profiles.filter((profile) => profile.user_tag)
      if (!known.length) return state
      return { profiles: { ...state.profiles, ...Object.fromEntries(known.map((profile) => [profile.user_tag, profile])) } }
    }),
})
