/*
 * Joins the services in the database with those heard live, and offers a search and a note save
 * for them. Found events fill `live` by full name, and each render merges it over the stored list.
 * Both actions write to the database and then refresh that list, so what was written reaches the
 * merged groups.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { groupServices, mergeLive } from './grouping'
import { listServices, type MdnsService, type MdnsServiceRecord, readServiceRecord, saveServiceNote, searchServices } from './services'

/** The services that were ever heard of, and those that the current or latest search hears. */
export function useMdnsServices({ notify, log }: PluginContext) {
  const stored = useLoad('services', listServices)
  const [live, setLive] = useState<ReadonlyMap<string, MdnsServiceRecord>>(new Map())

  useSubscription<unknown>(
    (listener) => api.plugin.onEvent('mdns-browser', 'found', listener),
    (payload) => {
      // A payload that yields no record is skipped. A service heard again replaces its entry in a
      // new map, since React would not render for a change inside the old one.
      const found = readServiceRecord(payload)
      if (found) setLive((known) => new Map(known).set(found.name, found))
    },
  )

  const search = useAction(
    async () => {
      setLive(new Map())
      await searchServices()
      await stored.refresh()
    },
    {
      onFailure(failure) {
        log.error('discover failed', failure)
        notify(`mDNS 발견 실패: ${errorMessage(failure)}`, 'error')
      },
    },
  )
  const saveNote = useAction(
    async (service: MdnsService, note: string) => {
      // A merged service carries no `txt`, so it is taken from the live record. It matters when
      // the note's insert creates the row; for a row that exists, only the note is updated.
      await saveServiceNote(service, live.get(service.name)?.txt, note)
      await stored.refresh()
    },
    { keyOf: ({ name }) => name, errorTitle: '메모 저장 실패', overlapping: true },
  )
  return { stored, groups: groupServices(mergeLive(stored.data ?? [], live)), search, saveNote }
}
