import type { FastifyReply } from 'fastify'
import type { Enclosure } from './letter'

/** Always as a download: a file from a mail must not open under the client's origin. */
export function sendDownload(reply: FastifyReply, { filename, mime, bytes }: Enclosure): FastifyReply {
  return reply
    .type(mime)
    .header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(filename || 'attachment')}`)
    .header('x-content-type-options', 'nosniff')
    .send(bytes)
}
