/*
 * Loads an attachment's bytes in two steps: it asks the host's cache through the bridge, then
 * fetches from the server. Both steps use the same tokenized address, and a failure in the first
 * leads quietly to the second.
 */
import { fromBase64 } from '~/foundation/files/base64'
import { withMediaToken } from '~/foundation/server/media-url'
import type { AttachmentRecord } from '~/platform/bridge/records'

export interface AttachmentBytes {
  data: Uint8Array<ArrayBuffer>
  mime: string
}

type Attachment = Pick<AttachmentRecord, 'url' | 'mime'>

async function readHostCache({ url, mime }: Attachment, address: string): Promise<AttachmentBytes | undefined> {
  try {
    const answer = await api.fetchAttachment({ url, mime, absolute_url: address })
    // A miss, or a hit without data, gives undefined, which sends the caller on to the server.
    if (!answer.cached || !answer.data_base64) return
    return { data: fromBase64(answer.data_base64), mime: answer.mime || mime }
  } catch {
    // The server has it too.
  }
}

/** What a message's attachment holds, from the host's cache or else from the server; nothing when neither gives it. */
export async function fetchAttachmentBytes(
  attachment: Attachment,
  serverUrl: string,
  clientToken: string,
): Promise<AttachmentBytes | undefined> {
  const address = withMediaToken(attachment.url, serverUrl, clientToken)
  const cached = await readHostCache(attachment, address)
  if (cached) return cached
  try {
    const response = await fetch(address)
    // A status such as 404 gives undefined without a warning; only a request or body that fails is
    // logged.
    if (response.ok) return { data: new Uint8Array(await response.arrayBuffer()), mime: attachment.mime }
  } catch (failure) {
    console.warn('[attachment] could not be loaded', failure)
  }
}
