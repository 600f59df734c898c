import { createArrivalGuard } from '~/foundation/async/stale-guard'
import type { ChannelRecord } from '~/platform/bridge/records'
import { useAppStore } from './app-store'
import { beginListing } from './unread/uncounted'
import { createUserTurns, onUserChange } from './user-change'

type ListChange = (channels: ChannelRecord[]) => ChannelRecord[]

/** The latest change, which is shown already. A list that was asked for before the server's answer may lack it. */
let latestChange: { apply: ListChange; isAnswered: boolean } | undefined
onUserChange(() => (latestChange = undefined))

const beginList = createArrivalGuard()
const inTurn = createUserTurns()

/** Fetches the channel list into the store, with its numbers and what the user has subscribed. */
export async function loadChannels(): Promise<ChannelRecord[]> {
  const known = latestChange?.isAnswered ? latestChange : undefined
  const isNewest = beginList()
  const listing = beginListing()
  const answer = await api
    .fetchChannels()
    .catch((failure: unknown) => {
      const { channels, missingLists } = useAppStore.getState()
      if (!channels.length && missingLists.channels === undefined) {
        useAppStore.setState({ missingLists: { ...missingLists, channels: true } })
      }
      throw failure
    })
    .finally(listing.end)
  const channels = latestChange && latestChange !== known ? latestChange.apply(answer) : answer
  if (!isNewest()) return channels
  const { setChannels, setSubscriptions, refreshCounts, missingLists } = useAppStore.getState()
  listing.noteListed(answer)
  setChannels(channels)
  if (missingLists.channels !== false) useAppStore.setState({ missingLists: { ...missingLists, channels: false } })
  setSubscriptions(channels.filter(({ subscription }) => subscription?.subscribed).map(({ slug }) => ({ channel_slug: slug })))
  // What has come since the list was made is not in its numbers.
  await refreshCounts()
  return channels
}

/** How the channel list stands. Before the first one was read, "no channels" would be untrue. */
export function useChannelListState(): 'loading' | 'failed' | 'read' {
  return useAppStore(({ channels, missingLists }) => {
    if (channels.length > 0 || missingLists.channels === false) return 'read'
    return missingLists.channels ? 'failed' : 'loading'
  })
}

/** Shows a change of the list at once and sends it, after those before it. A list that the server made before it knew does not take it back. */
export async function changeChannels(apply: ListChange, send: () => Promise<unknown>): Promise<void> {
  const { channels, setChannels } = useAppStore.getState()
  setChannels(apply(channels))
  const change = { apply, isAnswered: false }
  latestChange = change
  try {
    await inTurn(send)
    change.isAnswered = true
  } catch (failure) {
    if (latestChange === change) latestChange = undefined
    throw failure
  }
}
