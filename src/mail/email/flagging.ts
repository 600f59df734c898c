import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { MailFlags } from '~/platform/bridge/tool-records/mail'
import { announceMailUpdate } from './mail-updates'
import { type MailLocation, mailApi, mailKey } from './service'

interface Flagging {
  /** Of two changes to a mail the later one must also reach the server last. */
  inTurn: ReturnType<typeof createTurns>
  /** What the screen shows already. */
  wanted: MailFlags
  /** What the server has. */
  stored: MailFlags
}

/** The mails whose flags are on their way to the server. */
const underWay = new Map<string, Flagging>()

const opposite = (flags: MailFlags): MailFlags => Object.fromEntries(Object.entries(flags).map(([name, value]) => [name, !value]))

/** Never fails. When the server refuses what the screen shows already, `takeBack` gets what it has instead. */
export function flagMail(
  mail: MailLocation,
  flag: { seen: boolean } | { flagged: boolean },
  takeBack: (stored: MailFlags) => void,
): Promise<void> {
  const key = JSON.stringify([mail.accountId, mail.folder, mail.uid])
  const flagging = underWay.get(key) ?? { inTurn: createTurns(), wanted: {}, stored: {} }
  const wanted = { ...flagging.wanted, ...flag }
  flagging.wanted = wanted
  flagging.stored = { ...opposite(flag), ...flagging.stored }
  underWay.set(key, flagging)
  return flagging.inTurn(async () => {
    try {
      await mailApi().message.flag({ ...mailKey(mail), ...flag })
      flagging.stored = { ...flagging.stored, ...flag }
      // Not the flag that was sent: a later change to it may be waiting.
      announceMailUpdate({ ...mailKey(mail), ...flagging.wanted })
    } catch (failure) {
      console.warn('[mail] a flag was not saved', failure)
      if (flagging.wanted === wanted) takeBack(flagging.stored)
    }
    if (flagging.wanted === wanted) underWay.delete(key)
  })
}
