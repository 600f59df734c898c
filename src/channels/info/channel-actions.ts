import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { ChannelRecord } from '~/platform/bridge/records'
import { isSubscribed } from '../browse/channel-lists'

type ActionName = 'pin' | 'mute' | 'priority' | 'unmuteAll' | 'archive' | 'restore' | 'visibility' | 'history' | 'rename' | 'leave'

export interface ChannelActions {
  /** The action under way, the newest if there are several. */
  busy: ActionName | null
  /** Why the last action failed; empty when it did not. */
  error: string
  showError(text: string): void
  /** Does something on the server and then shows the channels as the server has them. Ends in any case; a failure becomes `error`. */
  run(name: ActionName, work: () => Promise<unknown>): Promise<void>
  /** The same for what the change log tells of; `done` says that it worked. */
  change(name: ActionName, work: () => Promise<unknown>, done: string): Promise<void>
  /** Grows with each entry that was added to the change log here. */
  changeCount: number
  noteChange(): void
}

export function useChannelActions(): ChannelActions {
  const [error, showError] = useState('')
  const [changeCount, setChangeCount] = useState(0)
  const noteChange = () => setChangeCount((count) => count + 1)

  const action = useAction(
    async (_name: ActionName, work: () => Promise<unknown>) => {
      showError('')
      await work()
      await loadChannels()
    },
    { keyOf: (name) => name, onFailure: (failure) => showError(errorMessage(failure)) },
  )
  const run: ChannelActions['run'] = async (name, work) => void (await action.run(name, work))
  const change: ChannelActions['change'] = (name, work, done) =>
    run(name, async () => {
      await work()
      toast(done, 'success')
      noteChange()
    })
  return { busy: action.busyKeys.at(-1) ?? null, error, showError, run, change, changeCount, noteChange }
}

/** Leaves the channel for the next one the user has, or for the list of all there are. */
export async function leaveChannel(slug: string): Promise<void> {
  await api.unsubscribeChannel(slug)
  // Whoever has left is not told that they haven't because the list could not be read.
  const channels = await loadChannels().catch(() => useAppStore.getState().channels)
  const next = firstOfOthers(channels, slug)
  if (next) openConversation(next.slug)
  else useAppStore.getState().setView('browse')
}

function firstOfOthers(channels: ChannelRecord[], slug: string): ChannelRecord | undefined {
  const place = (channel: ChannelRecord) => channel.subscription?.sort_order ?? 0
  return channels
    .filter((channel) => isSubscribed(channel) && !channel.archived && channel.slug !== slug)
    .sort((one, other) => place(one) - place(other))[0]
}
