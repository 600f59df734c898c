import type { ChannelRecord } from '~/platform/bridge/records'
import { useAppStore } from './app-store'

/** Fetches the channel list into the store, and with it what the user has subscribed. */
export async function loadChannels(): Promise<ChannelRecord[]> {
  const channels = await api.fetchChannels()
  const { setChannels, setSubscriptions } = useAppStore.getState()
  setChannels(channels)
  setSubscriptions(channels.filter(({ subscription }) => subscription?.subscribed).map(({ slug }) => ({ channel_slug: slug })))
  return channels
}
