import { expect, test, vi } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { registerMailToChannel } from './actions'
import { previewAttachment, saveAttachmentToLibrary } from './attachments'

const mail = { accountId: 'work', folder: 'INBOX', uid: 7 }
const part = { partId: '2', filename: '견적.pdf', mime: 'application/pdf', disposition: 'attachment', contentId: '' }
const lastToast = () => getToasts().at(-1)?.message

test('a registration that the server did not confirm is a failure; the card goes without its summary', async () => {
  // An empty answer carries no confirmation, which is what turns this post into a failure.
  const sendMessage = vi.fn(async () => ({}))
  standInApi({ sendMessage, mail: { card: { create: async () => ({ card_id: 'c', subject: '견적', summary: '요약' }) } } })
  await expect(registerMailToChannel(mail, 'sales', '')).rejects.toThrow(unconfirmedSendText)
  // The memo is '', so the body falls back to the card's subject. The summary '요약' is absent since
  // `postMailCard` copies named fields only.
  expect(sendMessage).toHaveBeenCalledWith({
    channel: 'sales',
    body: '견적',
    msg_type: 'mail_card',
    mail_card: { card_id: 'c', subject: '견적' },
  })
})

test('a preview that the policy refuses tells why and opens nothing', async () => {
  const openDocumentWindow = vi.fn()
  standInApi({ openDocumentWindow, mail: { attachment: { stage: async () => ({ ok: false, policy: { reason: '실행 파일입니다' } }) } } })
  await previewAttachment(mail, part)
  expect(lastToast()).toBe('실행 파일입니다')
  expect(openDocumentWindow).not.toHaveBeenCalled()
})

test('an attachment counts as saved once the library lists it', async () => {
  // The first call rejects and later ones succeed, so the same attachment fails once and is then
  // saved by a second try.
  const create = vi.fn(async () => ({})).mockRejectedValueOnce(new Error('잠김'))
  standInApi({ vault: { fromMail: async () => ({ file: { id: 'f', name: '견적 (2).pdf' } }) }, inventory: { create } })
  await expect(saveAttachmentToLibrary(mail, part)).rejects.toThrow('잠김')
  await saveAttachmentToLibrary(mail, part)
  // The title is the name that the vault gave, '견적 (2).pdf', and not the part's own '견적.pdf'.
  expect(create).toHaveBeenLastCalledWith({ kind: 'file', vault_file_id: 'f', title: '견적 (2).pdf' })
  expect(lastToast()).toBe('자료실에 저장됨: 견적 (2).pdf')
})
