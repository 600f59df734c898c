import { useEffect, useRef } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { fieldOf } from '~/platform/bridge/json-fields'
import { type MailFlags, readChannelRegistration } from '~/platform/bridge/tool-records/mail'
import { setMailAiContext } from '../ai-context'
import { flagMail } from '../flagging'
import { flagsIn, onMailUpdate } from '../mail-updates'
import { getMessage, listAccounts, type MailLocation, mailApi } from '../service'

/** The account tells the protocol and the special folders; a mail can be read without it. */
async function fetchMail(location: MailLocation) {
  const [mail, accounts] = await Promise.all([getMessage(location), listAccounts().catch(() => [])])
  const account = accounts.find(({ id }) => id === location.accountId)
  return { location, account, mail }
}

/** Loads a mail, marks it read when it was opened, points the assistant at it and follows its flags. */
export function useOpenedMail(
  location: MailLocation | null,
  takeOpening: (uid: number) => boolean = () => true,
  onSeenChange?: (uid: number, seen: boolean) => void,
) {
  const pointAssistant = useRef<() => void>(undefined)
  const load = useLoad(location, fetchMail, {
    onLoaded({ location: loaded, mail }) {
      pointAssistant.current = () => setMailAiContext(loaded.accountId, loaded.folder, mail)
      pointAssistant.current()
      if (!takeOpening(loaded.uid) || mail.seen) return
      showFlags({ seen: true })
      void flagMail(loaded, { seen: true }, () => onSeenChange?.(loaded.uid, false))
      onSeenChange?.(loaded.uid, true)
    },
  })

  // Another window may have pointed the assistant elsewhere meanwhile.
  useEffect(() => {
    const pointAgain = () => pointAssistant.current?.()
    window.addEventListener('focus', pointAgain)
    return () => window.removeEventListener('focus', pointAgain)
  }, [])

  const showFlags = (flags: MailFlags) => load.update((opened) => ({ ...opened, mail: { ...opened.mail, ...flags } }))
  useSubscription(onMailUpdate, (event) => {
    const isThisMail = event.account_id === location?.accountId && event.folder === location.folder && event.uid === location.uid
    if (isThisMail && load.data && !event.removed) showFlags(flagsIn(event))
  })

  return { opened: load.data, error: load.error, retry: load.reload, showFlags }
}

export type OpenedMail = Awaited<ReturnType<typeof fetchMail>>

const readRegistration = fieldOf('registration', readChannelRegistration)

/** Only a sent mail has a registration; where the sent folder is unknown, any mail may be one. */
export function useChannelRegistration({ location, mail }: OpenedMail, sentFolder: string | undefined) {
  const mayBeSent = !sentFolder || sentFolder === location.folder
  const key = mayBeSent && mail.message_id ? { accountId: location.accountId, messageId: mail.message_id } : null
  const { data } = useLoad(
    key,
    async ({ accountId, messageId }) => readRegistration(await mailApi().channelLog?.byMessage(accountId, messageId)) ?? null,
  )
  return data
}
