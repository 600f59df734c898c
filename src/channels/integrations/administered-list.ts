import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'

interface Answer<Data> {
  status: number
  data: Data | null
}

export const isDone = (status: number) => status >= 200 && status < 300

/** Fails when the server has refused. */
export function requireDone({ status }: { status: number }): void {
  if (!isDone(status)) throw new Error(`HTTP ${status}`)
}

/** Records that only administrators may see and change. Who is one, the server's answers tell. */
export function useAdministeredList<Record>(fetchRecords: () => Promise<Answer<Record[]>>, failureText: string) {
  const [isForbidden, setForbidden] = useState(false)
  const list = useLoad(
    'records',
    async () => {
      const { status, data } = await fetchRecords()
      if (status === 401 || status === 403) setForbidden(true)
      if (!isDone(status) || !data) throw new Error(`HTTP ${status}`)
      return data
    },
    { onFailure: (failure) => console.error(failureText, failure) },
  )
  const change = useAction((_id: string, action: () => Promise<boolean>) => action(), { keyOf: (id) => id })
  return {
    records: list.data ?? [],
    isLoading: list.isLoading,
    /** No records, since they have been read and there are none. */
    isEmpty: list.data?.length === 0,
    load: list,
    isForbidden,
    forbid: () => setForbidden(true),
    reload: list.refresh,
    /** The records something is being done with. */
    busyIds: change.busyKeys,
    /** Takes the run of an action, which tells of its own failure: what succeeds later with the same record must not take that back. */
    whileBusy: change.run,
  }
}
