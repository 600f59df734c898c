import { useEffect, useEffectEvent, useRef, useState } from 'react'

interface Answer<Data> {
  status: number
  data: Data | null
}

export const isDone = (status: number) => status >= 200 && status < 300

/** Records that only administrators may see and change. Who is one, the server's answers tell. */
export function useAdministeredList<Record>(fetchRecords: () => Promise<Answer<Record[]>>, failureText: string) {
  const [records, setRecords] = useState<Record[]>([])
  const [isLoading, setLoading] = useState(true)
  const [isForbidden, setForbidden] = useState(false)
  const [busyId, setBusyId] = useState<string | null>(null)
  const lastRequest = useRef(0)

  const reload = async () => {
    lastRequest.current += 1
    const request = lastRequest.current
    try {
      const { status, data } = await fetchRecords()
      if (status === 401 || status === 403) setForbidden(true)
      // An answer that a later one has overtaken would bring back what is gone.
      else if (isDone(status) && data && request === lastRequest.current) setRecords(data)
    } catch (failure) {
      console.error(failureText, failure)
    } finally {
      setLoading(false)
    }
  }
  const loadFirst = useEffectEvent(reload)
  useEffect(() => void loadFirst(), [])

  return {
    records,
    isLoading,
    isForbidden,
    forbid: () => setForbidden(true),
    reload,
    /** The record something is being done with. */
    busyId,
    async whileBusy(id: string, action: () => Promise<void>) {
      setBusyId(id)
      try {
        await action()
      } finally {
        setBusyId(null)
      }
    },
  }
}
