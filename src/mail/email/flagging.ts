import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { MailFlags } from '~/platform/bridge/tool-records/mail'
import { announceMailUpdate } from './mail-updates'
import { type MailLocation, mailApi, mailKey } from './service'

interface Flagging {
  /** Of two changes to a mail the later one must also reach the server last. */
  inTurn: ReturnType<typeof createTurns>
  /** What the screen shows already. */
  wanted: MailFlags
}

/** The mails whose flags are on their way to the server. */
const underWay = new Map<string, Flagging>()

/** Never fails: the screen keeps the new flag whatever the server answers. */
export function flagMail(mail: MailLocation, flag: { seen: boolean } | { flagged: boolean }): Promise<void> {
  const key = JSON.stringify([mail.accountId, mail.folder, mail.uid])
  const flagging = underWay.get(key) ?? { inTurn: createTurns(), wanted: {} }
  const wanted = { ...flagging.wanted, ...flag }
  flagging.wanted = wanted
  underWay.set(key, flagging)
  return flagging.inTurn(async () => {
    try {
      await mailApi().message.flag({ ...mailKey(mail), ...flag })
      // Not the flag that was sent: a later change to it may be waiting.
      announceMailUpdate({ ...mailKey(mail), ...flagging.wanted })
    } catch (failure) {
      console.warn('[mail] a flag was not saved', failure)
    }
    if (flagging.wanted === wanted) underWay.delete(key)
  })
}
