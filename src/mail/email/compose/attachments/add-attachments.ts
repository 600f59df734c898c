import { errorMessage } from '~/platform/bridge/errors'
import { plainFileName } from '~/platform/bridge/json-fields'
import type { MailMessage } from '~/platform/bridge/tool-records/mail'
import type { ComposeAttachment } from '~/platform/bridge/tool-records/mail-writing'
import { uploadChosenFile } from '../../outgoing/upload-file'
import { mailApi } from '../../service'

/** What became of one file. */
type AttachOutcome = { attachment: ComposeAttachment } | { notice: string; kind: 'warn' | 'error' }

/** Brings one file to the server; never fails. */
export type AttachStep = () => Promise<AttachOutcome>

export function uploadSteps(files: File[]): AttachStep[] {
  return files.map((file) => async () => {
    try {
      return { attachment: await uploadChosenFile(file) }
    } catch (failure) {
      return { notice: `${file.name} 업로드 실패: ${errorMessage(failure)}`, kind: 'error' }
    }
  })
}

/** The files of a mail that is forwarded, as far as the attachment policy lets them pass. Nameless pictures of its body stay behind. */
export function forwardSteps(accountId: string, { attachments, folder_path, uid }: MailMessage): AttachStep[] {
  const files = attachments.filter(({ partId, disposition, filename }) => partId && (disposition !== 'inline' || filename))
  return files.map(({ partId, filename }) => async () => {
    const original = `원본 첨부 "${filename || '첨부'}"`
    try {
      const staged = await mailApi().attachment.stage({ account: accountId, folder: folder_path, uid, partId, purpose: 'forward' })
      if (staged.ok)
        return { attachment: { url: `/uploads/${staged.key}`, name: plainFileName(staged.name), mime: staged.mime, size: staged.size } }
      return { notice: `${original} 는 보안 정책으로 제외했습니다 — ${staged.policy?.reason || '차단됨'}`, kind: 'warn' }
    } catch (failure) {
      return { notice: `${original} 불러오기 실패: ${errorMessage(failure)}`, kind: 'error' }
    }
  })
}
