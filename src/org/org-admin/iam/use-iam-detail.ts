import { useIamLoad } from './use-iam-load'
import { useWrites, type Writes } from './use-writes'

interface Opener {
  onClose(): void
  /** The list behind the detail loads again. */
  onChanged(): unknown
}

interface IamDetail<Detail> {
  detail: Detail | undefined
  writes: Writes
  /** For after a write that took the item out of the list. */
  leave(): void
}

/** One member, team or group, opened over its list. It closes when it can't be loaded. */
export function useIamDetail<Detail>(
  id: string,
  fetch: (id: string) => Promise<Detail>,
  { onClose, onChanged }: Opener,
): IamDetail<Detail> {
  const { data: detail, reload, refresh } = useIamLoad(id, fetch, { onFailure: onClose })
  const { write, isBusy } = useWrites(async () => {
    await reload()
    onChanged()
  })
  const writes: Writes = {
    isBusy,
    async write(change, afterwards) {
      const isDone = await write(change, afterwards)
      // What was refused may have been changed by somebody else since, and then has other buttons.
      if (!isDone) void refresh()
      return isDone
    },
  }
  const leave = () => {
    onChanged()
    onClose()
  }
  return { detail, writes, leave }
}
