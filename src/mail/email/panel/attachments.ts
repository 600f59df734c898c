/*
 * Carries out the work on a mail's attachments and finds addresses for the pictures in its body.
 * Every attachment call names its part by account, folder, uid and part id. Outcomes that the
 * bridge answers with, such as a refusal or an error text, are told here in a toast, while a
 * rejected call is left to the caller. The two address functions tell the user nothing and give
 * null where there is no picture to show.
 */
import { toast } from '~/foundation/toast/toast'
import { hostPart } from '~/platform/bridge/host-part'
import { plainFileName } from '~/platform/bridge/json-fields'
import type { MailAttachmentPart } from '~/platform/bridge/tool-records/mail'
import type { InlineImageReference } from '../frame/images'
import { findInlineImagePart, isImageAttachment } from '../reader/attachment-kinds'
import { type MailLocation, mailApi, mailKey } from '../service'

const referenceTo = ({ accountId, folder, uid }: MailLocation, { partId }: MailAttachmentPart) => ({
  account: accountId,
  folder,
  uid,
  partId,
})

/** A refusal by the policy is an answer, not a failure. */
const tellRefusal = (reason: string | undefined) => toast(reason || '보안 정책으로 차단된 첨부입니다', 'error')

export async function previewAttachment(mail: MailLocation, part: MailAttachmentPart): Promise<void> {
  // Images skip the staging step and open from an address; other kinds have to be staged first,
  // since the document window is opened with the key that staging returns.
  if (isImageAttachment(part)) {
    const src = mailApi().attachment.imageUrl(referenceTo(mail, part))
    const title = part.filename || '이미지'
    await api.openImageWindow({ notification_id: null, attachment_index: 0, title, src, width: 900, height: 700, can_annotate: false })
    return
  }
  const staged = await mailApi().attachment.stage(referenceTo(mail, part))
  // Ends without throwing, so the caller does not add its own failure text to the reason shown.
  if (!staged.ok) return void tellRefusal(staged.policy?.reason)
  const { key, name, mime, size } = staged
  const viewer = await api.openDocumentWindow({ key, name: plainFileName(name), mime, size })
  if (viewer?.error) toast(viewer.error, 'error')
}

export async function downloadMailAttachment(mail: MailLocation, part: MailAttachmentPart): Promise<void> {
  const { blocked, saved, policy, error } = await mailApi().attachment.save({
    ...referenceTo(mail, part),
    filename: part.filename || undefined,
  })
  // `blocked` is looked at first, so a refusal is told even if other fields are set. An answer
  // with none of the three shows nothing.
  if (blocked) tellRefusal(policy?.reason)
  else if (saved) toast(`저장됨: ${part.filename || '첨부'}${policy?.decision === 'warn' ? ' · 주의 형식' : ''}`, 'success')
  else if (error) toast(error, 'error')
}

export async function saveAttachmentToLibrary(mail: MailLocation, { partId, filename, mime }: MailAttachmentPart): Promise<void> {
  // Runs before the library entry is made, because the entry needs the file's id. If the entry
  // then fails, the rejection skips the success toast although the vault has already answered. An
  // empty name or type is sent as `undefined`.
  const { file } = await hostPart('vault').fromMail({
    ...mailKey(mail),
    partId,
    name: filename.normalize('NFC') || undefined,
    mime: mime || undefined,
  })
  // The vault may have chosen another name, as with '견적.pdf' kept as '견적 (2).pdf'; the entry and
  // the toast both use that one.
  const title = file?.name || filename
  // Without an entry the library would not show the file.
  if (file?.id) await hostPart('inventory').create({ kind: 'file', vault_file_id: file.id, title })
  toast(`자료실에 저장됨: ${title || '파일'}`, 'success')
}

export async function inlineImageAddress(
  mail: MailLocation,
  parts: MailAttachmentPart[],
  reference: InlineImageReference,
): Promise<string | null> {
  // Without a matching part no request is made, and the result is null, as it is when the answer
  // is not ok.
  const part = findInlineImagePart(parts, reference)
  const image = part && (await mailApi().attachment.imageData(referenceTo(mail, part)))
  return image?.ok ? image.dataUrl : null
}

/**
 * Gives null on a host that has no image proxy.
 */
export const proxiedImageAddress = async (address: string) => mailApi().imageProxyUrl?.(address) ?? null
