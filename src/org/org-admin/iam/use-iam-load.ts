import { useState } from 'react'
import { type Load, type LoadKey, type LoadOptions, useLoad } from '~/foundation/async/use-load'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'

interface IamLoad<Data> extends Load<Data> {
  /** Counts the loads that have ended. As a `key`, it closes the editors that a reload is to close. */
  round: number
}

interface IamLoadOptions<Data> extends Pick<LoadOptions<Data>, 'onLoaded' | 'onFailure'> {
  /** For a failure without words of its own. */
  failed?: string
}

/** What a screen of the console shows. A failure is a toast, and what was loaded before stays. */
export function useIamLoad<const Key extends LoadKey, Data>(
  key: Key,
  fetch: (key: Key) => Promise<Data>,
  options?: IamLoadOptions<Data>,
): IamLoad<Data> {
  const [round, setRound] = useState(0)
  const endRound = () => setRound((count) => count + 1)
  const load = useLoad(key, (asked) => fetch(asked), {
    keepPrevious: true,
    onLoaded(data) {
      endRound()
      options?.onLoaded?.(data)
    },
    onFailure(failure) {
      endRound()
      toast(errorMessage(failure, options?.failed), 'error')
      options?.onFailure?.(failure)
    },
  })
  return { ...load, round }
}
