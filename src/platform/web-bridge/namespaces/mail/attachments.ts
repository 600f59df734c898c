/*
 * Fetches mail attachments to save them, stage them on the server or show them as images, and
 * builds the addresses for images. A reference becomes a query through `partQuery`, with the mode
 * telling the server what is wanted. Saving from a mail and from a card both end in `saveAnswer`,
 * which turns the response into an outcome. A refusal with 403 is an answer there and in `stage`,
 * not an error.
 */
import { saveBlob } from '~/foundation/files/save-file'
import { fileNameOf } from '~/foundation/server/file-name'
import { restUrl } from '~/platform/bridge/host'
import type { AttachmentPolicy, MailAttachmentRef, MailBridge, SavedAttachment } from '~/platform/bridge/namespaces/mail'
import { buildApiUrl, restGet } from '~/platform/rest'
import { getClientToken } from '~/platform/session/session'
import { apiPath } from '../../api-path'
import { defaultBlockPolicy, fetchMailFile, policyOf } from './file-answer'

type Mode = 'download' | 'image' | 'inspect'
type AttachmentBridge = MailBridge['attachment']

/**
 * Picks the fields by name, so that `filename` and `purpose` of the reference stay out of the
 * address.
 */
const partQuery = ({ account, folder, uid, partId }: MailAttachmentRef, mode: Mode) => ({ account, folder, uid, partId, mode })

const mailAttachmentUrl = (reference: MailAttachmentRef, mode: Mode, token?: string | null) =>
  buildApiUrl('/api/v1/mail/attachment', { ...partQuery(reference, mode), token: token || null })

/** Saves a file answer on this device, or tells why not. `unexplained` is the outcome of a refusal that gives no verdict. */
async function saveAnswer(response: Response, filename: string | undefined, unexplained: SavedAttachment): Promise<SavedAttachment> {
  // Comes before the general check, since a 403 isn't `ok` either and its policy would be lost in
  // a plain error text.
  if (response.status === 403) {
    const policy = await policyOf(response)
    return policy ? { saved: false, blocked: true, policy } : unexplained
  }
  if (!response.ok) return { saved: false, error: `다운로드 실패 ${response.status}` }
  // The header gives only the decision, so the other fields stay empty. Anything but 'warn', a
  // missing header included, counts as 'allow'.
  const policy: AttachmentPolicy = {
    decision: response.headers.get('x-attachment-policy') === 'warn' ? 'warn' : 'allow',
    category: '',
    reason: '',
  }
  saveBlob(fileNameOf(response, filename, 'attachment'), await response.blob())
  return { saved: true, policy }
}

/**
 * A refusal without a verdict is reported as blocked by the default policy; for a card the same
 * answer means missing access.
 */
async function save(reference: MailAttachmentRef): Promise<SavedAttachment> {
  const response = await fetchMailFile(mailAttachmentUrl(reference, 'download'))
  return saveAnswer(response, reference.filename, { saved: false, blocked: true, policy: defaultBlockPolicy })
}

export async function downloadCardAttachment(cardId: string, index: number, filename?: string): Promise<SavedAttachment> {
  const response = await fetchMailFile(buildApiUrl(apiPath`/mail/card/${cardId}/attachment`, { index }))
  return saveAnswer(response, filename, { saved: false, error: '접근 권한이 없습니다' })
}

/**
 * The server expects the account as `account_id`. Failures other than a 403 throw here, whereas
 * `saveAnswer` returns them.
 */
async function stage({ account, folder, uid, partId, purpose }: MailAttachmentRef): ReturnType<AttachmentBridge['stage']> {
  const response = await fetchMailFile(restUrl('/api/v1/mail/attachment/stage'), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ account_id: account, folder, uid, partId, purpose }),
  })
  if (response.status === 403) return { ok: false, blocked: true, policy: (await policyOf(response)) ?? defaultBlockPolicy }
  if (!response.ok) throw new Error(`첨부 준비 실패 ${response.status}`)
  const { key, name, mime, size } = await response.json()
  return { ok: true, key, name, mime, size }
}

async function imageData(reference: MailAttachmentRef): ReturnType<AttachmentBridge['imageData']> {
  const response = await fetchMailFile(mailAttachmentUrl(reference, 'image'))
  const mime = response.headers.get('Content-Type') ?? 'application/octet-stream'
  // A successful answer can still be something else, such as a page of text, and must not become
  // the source of an image.
  if (!response.ok || !/^image\//i.test(mime)) return { ok: false }
  const bytes = await response.blob()
  // No bytes would still make a data URL, but one that shows nothing.
  if (bytes.size === 0) return { ok: false }
  return { ok: true, dataUrl: await blobToDataUrl(bytes), mime }
}

/**
 * Wraps the reader's events in a promise. The result already begins with 'data:' and the blob's
 * type, so it can be used as it is.
 */
function blobToDataUrl(bytes: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(new Error('이미지 인코딩 실패'))
    reader.readAsDataURL(bytes)
  })
}

export const attachment: AttachmentBridge = {
  inspect: (reference) => restGet('/api/v1/mail/attachment', partQuery(reference, 'inspect')),
  save,
  stage,
  // An image element can't send a header of its own, so the token has to be part of the address.
  imageUrl: (reference) => mailAttachmentUrl(reference, 'image', getClientToken()),
  imageData,
}

/**
 * Only http and https addresses go through the proxy. Others, such as 'cid:logo' or a 'data:' URL,
 * give null, and the caller must deal with that.
 */
export function imageProxyUrl(address: string): string | null {
  if (!/^https?:\/\//i.test(address)) return null
  return buildApiUrl('/api/v1/mail/image-proxy', { url: address, token: getClientToken() || null })
}
