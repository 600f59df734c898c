import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { errorMessage } from '~/platform/bridge/errors'
import type { ChannelActions } from '../info/channel-actions'

/** The members of a channel, as the server has them, and what changes them. Failures go to the panel's banner. */
export function useMembers(slug: string, { showError, noteChange }: ChannelActions) {
  const onFailure = (failure: unknown) => showError(errorMessage(failure))
  const { data: members, isLoading, reload } = useLoad(slug, () => api.fetchChannelMembers(slug), { onFailure })
  const { run: change, busyKeys } = useAction(
    async (_tag: string, work: () => Promise<unknown>) => {
      showError('')
      await work()
      noteChange()
      await reload()
    },
    { keyOf: (tag) => tag, onFailure },
  )
  return {
    members,
    isLoading,
    /** Whom the newest change under way concerns. */
    busyTag: busyKeys.at(-1) ?? null,
    /** Both answer whether it worked. */
    add: (tag: string) => change(tag, () => api.addChannelMember(slug, tag)),
    remove: (tag: string) => change(tag, () => api.removeChannelMember(slug, tag)),
  }
}
