import { notYetBuilt } from '~/foundation/not-yet-built'
import type { AttachmentRecord } from '~/platform/bridge/records'

export interface MessageAttachmentsProps {
  attachments: AttachmentRecord[] | undefined
  /** Absent while the message is being sent, and inside request cards. */
  messageId?: string
  canAnnotate?: boolean
  /** The channel offered first when pictures become a document. */
  channelSlug?: string | null
}

/** The names alone, until pictures and files can be shown. */
export function MessageAttachments({ attachments }: MessageAttachmentsProps) {
  notYetBuilt()
  return <p className="text-muted text-small">{attachments?.map(({ name }) => name).join(' · ')}</p>
}
