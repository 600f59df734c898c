/*
 * Saves mail attachments and contact exports into the machine's folder and passes mail news on to
 * the windows. An attachment is fetched here with the session's own address and token, because
 * both its bytes and its response headers are needed; the other requests go through `ask`. A
 * missing session or a refused download comes back as `saved: false` with a reason, not as an
 * exception.
 */
import { fileNameOf } from '~/foundation/server/file-name'
import type { MailAttachmentRef, SavedAttachment } from '~/platform/bridge/namespaces/mail'
import type { Desktop } from '../../process/desktop'

/** What the host adds to the server's mail: word between its windows, saving into the machine's folder, approving an address. */
export function members({ ask, keychain, folder, windows, onFrame }: Desktop) {
  onFrame(({ type, filename }) => {
    if (type === 'mail.share_downloaded') windows.tell('mail.onShareDownloaded', { filename })
  })

  async function saveAttachment({ account, folder: mailFolder, uid, partId, filename }: MailAttachmentRef): Promise<SavedAttachment> {
    const session = keychain.session()
    if (!session) return { saved: false, error: '로그인이 필요합니다' }
    const query = new URLSearchParams({ account, folder: mailFolder, uid: String(uid), partId, mode: 'download' })
    const answer = await fetch(`${session.serverUrl}/api/v1/mail/attachment?${query}`, { headers: { 'x-client-token': session.token } })
    // This has to stand before the `ok` check: a 403 is not ok either, and there its policy would
    // be lost behind a plain error text.
    if (answer.status === 403) return { saved: false, blocked: true, policy: (await answer.json()).policy }
    if (!answer.ok) return { saved: false, error: `다운로드 실패 ${answer.status}` }
    const file = { mime: answer.headers.get('content-type') ?? '', bytes: Buffer.from(await answer.arrayBuffer()) }
    folder.save(fileNameOf(answer, filename, 'attachment'), file)
    return { saved: true, policy: { decision: answer.headers.get('x-attachment-policy') ?? 'allow', category: '', reason: '' } }
  }

  async function exportContacts(format: string, scope?: string) {
    // A scope that was left out is sent as an empty value, since URLSearchParams would otherwise
    // write the word "undefined".
    const { data, mime, filename, count } = await ask('GET', `/mail/contacts/export?${new URLSearchParams({ format, scope: scope ?? '' })}`)
    folder.save(String(filename), { mime: String(mime), bytes: Buffer.from(String(data)) })
    return { saved: true, count }
  }

  return {
    saveAttachment,
    exportContacts,
    approveContact: (id: string) => ask('POST', `/mail/contacts/${encodeURIComponent(id)}/approve`),
    announceUpdate: (update: object) => windows.tell('mail.onMailUpdate', update),
  }
}
