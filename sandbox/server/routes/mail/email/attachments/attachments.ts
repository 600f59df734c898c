/*
 * Hands out the parts of a mail that the asker may open, either as a download, as a picture, as a
 * mere verdict or as a staged upload for further use. `partAsked` finds the mail and the part
 * first, and the mode or route then decides whether and how the policy screens it.
 */
import { basename } from 'node:path'
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../../context'
import { Refusal } from '../../../../refusal'
import { fieldsOf, textOf } from '../../../../request-fields'
import { storeUpload } from '../../../../world/uploads'
import { sendDownload } from '../post/files'
import { mailAsked } from '../post/finding'
import { openLetter } from '../post/letter'
import { remotePicture } from '../seed/files'
import { foundAttachment, screen, sendScreened } from './policy'

/** A mail's parts, and the proxy for its remote pictures. */
export function attachmentRoutes(context: Context): void {
  const { app, world, asker } = context

  async function partAsked(request: FastifyRequest) {
    const { mail, fields } = await mailAsked(context, request)
    // Part ids count from 1: `partId` 1 is `parts[0]`, and 0 or a non-number finds nothing and
    // gives 404.
    return { fields, part: foundAttachment((await openLetter(mail.letter)).parts[Number(fields.partId) - 1]) }
  }

  app.get('/api/v1/mail/attachment', async (request, reply) => {
    const { part, fields } = await partAsked(request)
    if (fields.mode === 'inspect') return { policy: screen(world, asker(request).tag, part.filename, '검사') }
    if (fields.mode !== 'image') return sendScreened(context, reply, part, '다운로드')
    // Lets `image/png` pass but not `image/svg+xml`, because an SVG can carry scripts.
    if (!/^image\/(?!svg)/.test(part.mime)) throw new Refusal(415, '이미지가 아닙니다.')
    return sendDownload(reply, part)
  })

  app.post('/api/v1/mail/attachment/stage', async (request, reply) => {
    const { part, fields } = await partAsked(request)
    const policy = screen(world, asker(request).tag, part.filename, fields.purpose === 'forward' ? '전달' : '미리보기')
    // Must stand before `storeUpload`, so that a barred file never becomes an upload.
    if (policy.decision === 'block') return reply.code(403).send({ policy })
    const { url, name, mime, size } = storeUpload(world, part.filename || 'attachment', part.mime, part.bytes)
    return { key: basename(url), name, mime, size }
  })

  app.get('/api/v1/mail/image-proxy', async (request, reply) => {
    const picture = remotePicture(textOf(fieldsOf(request.query).url) ?? '')
    if (!picture) throw new Refusal(502, '이미지를 가져올 수 없습니다.')
    return reply.type(picture.mime).send(picture.bytes)
  })
}
