import { minuteMs } from '~/foundation/dates/durations'
import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { numberOf, recordOf, textOf } from '~/platform/bridge/json-fields'

/** Later, the same is no second try any more, but meant once again. */
const retryMs = 10 * minuteMs
/** So much the clocks of device and server may differ. */
const clockGapMs = 2 * minuteMs

const readTry = recordOf({ request: textOf, at: numberOf })

/**
 * Makes a record once. A try may have worked although its answer was lost, so the next one with the same request first has
 * `find` look for what was made since. The try is kept as the draft `triedKey`: the page may be loaded anew between the two.
 */
export async function makeOnce<Request, Made>(
  triedKey: string,
  request: Request,
  make: (request: Request) => Promise<Made>,
  find: (since: number) => Promise<Made | undefined>,
): Promise<Made> {
  const text = JSON.stringify(request)
  const last = readTry(readDraft(triedKey))
  const tried = last?.request === text && Date.now() - last.at < retryMs ? last : undefined
  let made = tried && (await find(tried.at - clockGapMs))
  if (!made) {
    writeDraft(triedKey, tried ?? { request: text, at: Date.now() })
    made = await make(request)
  }
  endDraft(triedKey)
  return made
}
