import { errorMessage } from '~/platform/bridge/errors'
import type { MailSendRequest } from '~/platform/bridge/tool-records/mail-writing'
import type { Notify } from '../../notify'
import { postMailCard } from '../../post-card'
import { mailApi } from '../../service'

const namedTargets = 3

/** In the order of the targets; the first failure ends it. */
async function postCards({ account_id, subject, text, to, attachments = [], channel_targets = [] }: MailSendRequest): Promise<void> {
  const files = attachments.map(({ name, mime, size }) => ({ filename: name, mime, size }))
  const card = await mailApi().card.createFromDraft({ account_id, subject, text, to, attachments: files })
  for (const { slug } of channel_targets) await postMailCard(slug, card, subject)
}

function registeredText(names: string[]): string {
  const others = names.length > namedTargets ? ` 외 ${names.length - namedTargets}곳` : ''
  return `${names.slice(0, namedTargets).join(', ')}${others}에 등록했습니다`
}

/** Shows a sent mail as a card in its channels, and tells user and server how that went. Never fails: the mail is out. */
export async function registerSentMail(request: MailSendRequest, notify: Notify): Promise<void> {
  const { account_id, client_send_id, channel_targets } = request
  if (!channel_targets) return
  const error = await postCards(request).then(() => undefined, errorMessage)
  if (error === undefined) notify(registeredText(channel_targets.map(({ name, slug }) => name || slug)), 'success')
  else notify(`메일은 보냈지만 채널 등록에 실패했습니다: ${error}`, 'error')
  mailApi()
    .channelLog?.linkResult({ account_id, client_send_id, ok: error === undefined, error })
    .catch((failure) => console.warn('[mail] the registration was not reported', failure))
}
