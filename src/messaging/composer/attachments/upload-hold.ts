const lockOf = (attachmentId: string) => `parlora:upload:${attachmentId}`

/** The other windows hear of an upload's outcome and of its end by different ways, and the outcome has to come first. */
const outcomeMs = 1000

/** Shows the user's other windows that this one carries the upload on, until it calls the answer or is gone. */
export function holdUpload(attachmentId: string): Promise<() => void> {
  return new Promise((resolve) => {
    const hold = () => new Promise<void>((letGo) => resolve(() => void setTimeout(letGo, outcomeMs)))
    // Where there are no locks, the others take it for cut off.
    if (!navigator.locks) resolve(() => {})
    else navigator.locks.request(lockOf(attachmentId), hold).catch(() => resolve(() => {}))
  })
}

/** Resolves as soon as no window carries the upload on. */
export async function uploadLetGo(attachmentId: string): Promise<void> {
  await navigator.locks?.request(lockOf(attachmentId), () => {}).catch(() => {})
}
