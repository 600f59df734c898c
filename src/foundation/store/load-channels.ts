import type { ChannelRecord } from '~/platform/bridge/records'
import { useAppStore } from './app-store'

type ListChange = (channels: ChannelRecord[]) => ChannelRecord[]

/** What is shown already, while the server may still answer without it. */
let unansweredChange: ListChange | undefined

/** Fetches the channel list into the store, and with it what the user has subscribed. */
export async function loadChannels(): Promise<ChannelRecord[]> {
  const changeBefore = unansweredChange
  const answer = await api.fetchChannels()
  const change = unansweredChange ?? changeBefore
  const channels = change ? change(answer) : answer
  const { setChannels, setSubscriptions } = useAppStore.getState()
  setChannels(channels)
  setSubscriptions(channels.filter(({ subscription }) => subscription?.subscribed).map(({ slug }) => ({ channel_slug: slug })))
  return channels
}

/** Shows a change of the list at once and sends it. A list that the server made before it knew does not take it back. */
export async function changeChannels(change: ListChange, send: () => Promise<unknown>): Promise<void> {
  const { channels, setChannels } = useAppStore.getState()
  setChannels(change(channels))
  unansweredChange = change
  try {
    await send()
  } finally {
    if (unansweredChange === change) unansweredChange = undefined
  }
}
