import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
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
  void api.prefs.set(entries).catch(() => undefined)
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

/** The server's word counts more than this device's. A menu never looked at is new from now on. */
async function loadSeenTimes(userTag: string): Promise<{ times: SeenTimes; unknownYet: ProjectMenuSection[] }> {
  const local = timesIn(readLocalRecord(storageKey)[userTag], (section) => section)
  const remote = await api.prefs.get(preferencePrefix).catch(() => undefined)
  const known = { ...local, ...timesIn(remote, preferenceOf) }
  const now = new Date().toISOString()
  return {
    times: { active: now, pending: now, proposal: now, ...known },
    unknownYet: projectMenuSections.filter((section) => !known[section]),
  }
}

/** When the signed-in user last looked at each menu, and how to say that they look now. */
export function useSeenTimes(): [SeenTimes, (section: ProjectMenuSection) => void] {
  const userTag = useAppStore((state) => state.settings?.user_tag) ?? ''
  const [seen, setSeen] = useState<{ userTag: string; times: SeenTimes }>({ userTag, times: {} })
  const times = seen.userTag === userTag ? seen.times : {}

  useLoad(userTag || null, loadSeenTimes, {
    onLoaded({ times: loaded, unknownYet }) {
      // A menu may have been looked at meanwhile.
      const next = { ...loaded, ...times }
      setSeen({ userTag, times: next })
      keepLocally(userTag, next)
      if (unknownYet.length > 0) keepOnServer(Object.fromEntries(unknownYet.map((section) => [preferenceOf(section), next[section] ?? ''])))
    },
  })
  useSubscription(api.prefs.onUpdated, ({ prefs }) => {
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
