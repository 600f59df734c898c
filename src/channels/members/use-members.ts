import { useEffect, useEffectEvent, useState } from 'react'
import type { ChannelMember } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import type { ChannelActions } from '../info/channel-actions'

/** The members of a channel, as the server has them, and what changes them. Failures go to the panel's banner. */
export function useMembers(slug: string, { showError, noteChange }: ChannelActions) {
  const [members, setMembers] = useState<ChannelMember[]>()
  const [isLoading, setLoading] = useState(false)
  /** Whom a change under way concerns. */
  const [busyTag, setBusyTag] = useState<string | null>(null)

  const load = async () => {
    setLoading(true)
    try {
      setMembers(await api.fetchChannelMembers(slug))
    } catch (failure) {
      showError(errorMessage(failure))
    }
    setLoading(false)
  }
  const loadFirst = useEffectEvent(load)
  useEffect(() => void loadFirst(), [])

  const change = async (tag: string, work: () => Promise<unknown>): Promise<boolean> => {
    setBusyTag(tag)
    showError('')
    try {
      await work()
    } catch (failure) {
      showError(errorMessage(failure))
      setBusyTag(null)
      return false
    }
    noteChange()
    await load()
    setBusyTag(null)
    return true
  }
  return {
    members,
    isLoading,
    busyTag,
    /** Both answer whether it worked. */
    add: (tag: string) => change(tag, () => api.addChannelMember(slug, tag)),
    remove: (tag: string) => change(tag, () => api.removeChannelMember(slug, tag)),
  }
}
