import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { errorMessage } from '~/platform/bridge/errors'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { ShareTarget } from './share-targets'
import { readSharedFile, type SharedFile } from './shared-content'

/** A shared file on its way to the server. */
export interface OutgoingFile extends SharedFile {
  /** From 0 to 1. */
  progress: number
  /** Once it has arrived. */
  attachment: AttachmentRecord | null
  error: string | null
}

export const toOutgoing = (file: SharedFile): OutgoingFile => ({ ...file, progress: 0, attachment: null, error: null })

/** In whole percent, every file counting the same. */
export function overallPercent(files: OutgoingFile[]): number {
  if (!files.length) return 0
  const done = files.reduce((sum, file) => sum + (file.attachment ? 1 : file.progress), 0)
  return Math.round((done / files.length) * 100)
}

type ChangeFile = (path: string, change: Partial<OutgoingFile>) => void

async function upload(file: OutgoingFile, change: (change: Partial<OutgoingFile>) => void): Promise<AttachmentRecord> {
  try {
    const attachment = await api.uploadFile(await readSharedFile(file), ({ sent, total }) => {
      if (total > 0) change({ progress: sent / total })
    })
    change({ progress: 1, attachment, error: null })
    return attachment
  } catch (failure) {
    change({ error: errorMessage(failure, '업로드 실패') })
    throw new Error(`'${file.name}' 업로드에 실패했습니다. 다시 시도해 주세요.`)
  }
}

/** Sends text and files as one message. After a failure only those files are uploaded that have not arrived yet. */
export async function sendSharedContent(target: ShareTarget, body: string, files: OutgoingFile[], changeFile: ChangeFile): Promise<void> {
  const attachments: AttachmentRecord[] = []
  for (const file of files) attachments.push(file.attachment ?? (await upload(file, (change) => changeFile(file.path, change))))
  const to = target.kind === 'dm' ? { to: [target.peer] } : { channel: target.slug }
  const outcome = await deliverMessage({ ...to, body, attachments })
  if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
}
