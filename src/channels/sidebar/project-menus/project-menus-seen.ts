import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { type ProjectMenuSection, projectMenuSections, type SeenTimes } from './project-menus'

/** Seen times by user tag, so that the marks are right at once after a start. */
const storageKey = 'parlora.projectMenuSeen.v1'
/** The server keeps them too, for the user's other devices. */
const preferencePrefix = 'sidebar.projectMenuSeen'

const preferenceOf = (section: ProjectMenuSection) => `${preferencePrefix}.${section}`

function keepLocally(userTag: string, times: SeenTimes): void {
  writeLocal(storageKey, JSON.stringify({ ...readLocalRecord(storageKey), [userTag]: times }))
}

function keepOnServer(entries: Record<string, string>): void {
  // The local copy does until the next time is sent.
  void api.prefs?.set(entries).catch(() => undefined)
}

/** The times among `entries`, whose names `nameOf` gives. */
function timesIn(entries: unknown, nameOf: (section: ProjectMenuSection) => string): SeenTimes {
  const fields = fieldsOf(entries)
  return Object.fromEntries(
    projectMenuSections.flatMap((section) => {
      const time = textOf(fields[nameOf(section)])
      return time ? [[section, time]] : []
    }),
  )
}

const localTimes = (userTag: string) => timesIn(readLocalRecord(storageKey)[userTag], (section) => section)

/**
 * The server's word counts more than this device's. A menu never looked at is new from now on, which only an answer can
 * tell: a time made up for a failure would take the marks away on all of the user's devices.
 */
async function loadSeenTimes(userTag: string): Promise<{ times: SeenTimes; unknownYet: ProjectMenuSection[] }> {
  const known = { ...localTimes(userTag), ...timesIn(await hostPart('prefs').get(preferencePrefix), preferenceOf) }
  const now = new Date().toISOString()
  return {
    times: { active: now, pending: now, proposal: now, ...known },
    unknownYet: projectMenuSections.filter((section) => !known[section]),
  }
}

function latestOf(one: SeenTimes, other: SeenTimes): SeenTimes {
  const isLater = (section: ProjectMenuSection) => (other[section] ?? '') > (one[section] ?? '')
  return { ...one, ...Object.fromEntries(projectMenuSections.filter(isLater).map((section) => [section, other[section]])) }
}

/** When the signed-in user last looked at each menu, and how to say that they look now. */
export function useSeenTimes(): [SeenTimes, (section: ProjectMenuSection) => void] {
  const userTag = useAppStore((state) => state.settings?.user_tag) ?? ''
  const [seen, setSeen] = useState<{ userTag: string; times: SeenTimes }>({ userTag, times: {} })
  const times = seen.userTag === userTag ? seen.times : {}

  const { refresh } = useLoad(userTag || null, loadSeenTimes, {
    onLoaded({ times: loaded, unknownYet }) {
      // A menu may have been looked at meanwhile.
      const next = latestOf(loaded, times)
      setSeen({ userTag, times: next })
      keepLocally(userTag, next)
      if (unknownYet.length > 0) keepOnServer(Object.fromEntries(unknownYet.map((section) => [preferenceOf(section), next[section] ?? ''])))
    },
    onFailure: () => setSeen({ userTag, times: latestOf(localTimes(userTag), times) }),
  })
  useSubscription(api.onWsReconnected, refresh)
  useSubscription(api.prefs?.onUpdated, ({ prefs }) => {
    if (!userTag) return
    const changed = timesIn(prefs, preferenceOf)
    setSeen((before) => ({ userTag, times: { ...(before.userTag === userTag && before.times), ...changed } }))
  })

  const markSeen = (section: ProjectMenuSection) => {
    const now = new Date().toISOString()
    const next = { ...times, [section]: now }
    setSeen({ userTag, times: next })
    keepLocally(userTag, next)
    keepOnServer({ [preferenceOf(section)]: now })
  }
  return [times, markSeen]
}
