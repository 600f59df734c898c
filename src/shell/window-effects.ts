import { useEffect } from 'react'
import { setAliasOwner } from '~/foundation/people/aliases'
import { useAppStore } from '~/foundation/store/app-store'
import { setMemoOwner } from '~/messaging/memos/memo-store'
import { dismissSeenNotices } from './events/open-conversation'
import { saveLastLocation } from './last-location'

const store = useAppStore.getState

let clocksSetUp = Promise.resolve()

/** One after the other: of two imports under way, the later may be there first. */
function setUpWorldClocks(userTag: string | null, serverUrl: string, token: string): void {
  const setUp = async () => {
    const clocks = await import('~/calendar/world-clocks/store')
    clocks.configureWorldClockServer(serverUrl, token)
    clocks.setWorldClockUser(userTag)
  }
  clocksSetUp = clocksSetUp.then(setUp).catch((failure: unknown) => console.warn('[world-clocks] not set up', failure))
}

/** Keeps what is stored for each user apart with the one who is signed in. */
export function usePerUserStores(): void {
  const userTag = useAppStore((state) => state.settings?.user_tag || null)
  useEffect(() => {
    setAliasOwner(userTag)
    setMemoOwner(userTag)
  }, [userTag])
}

/** The user's world clocks, for as long as somebody is signed in. */
export function useWorldClockUser(): void {
  const userTag = useAppStore((state) => state.settings?.user_tag || null)
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  const token = useAppStore((state) => state.settings?.client_token ?? '')
  useEffect(() => {
    setUpWorldClocks(userTag, serverUrl, token)
    return () => setUpWorldClocks(null, '', '')
  }, [userTag, serverUrl, token])
}

/** On return to the page the notices of what is on screen have served. */
export function useNoticesOnReturn(): void {
  useEffect(() => {
    const dismiss = () => dismissSeenNotices(store().messages)
    document.addEventListener('visibilitychange', dismiss)
    return () => document.removeEventListener('visibilitychange', dismiss)
  }, [])
}

/** Saves where the user is, once their first location stands. */
export function useLastLocation(settledUser: string | null): void {
  const userTag = useAppStore((state) => state.settings?.user_tag)
  const view = useAppStore((state) => state.view)
  const currentChannel = useAppStore((state) => state.currentChannel)
  const currentPlugin = useAppStore((state) => state.currentPlugin)
  useEffect(() => {
    if (userTag && userTag === settledUser) saveLastLocation(userTag, { view, currentChannel, currentPlugin })
  }, [userTag, settledUser, view, currentChannel, currentPlugin])
}
