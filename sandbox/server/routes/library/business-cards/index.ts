/*
 * Answers two kinds of card picture upload: one with the corners of the card, one with its text, a
 * line for each recognised line. Both take the picture through the same helper, which refuses a
 * request without a file.
 */
import type { FastifyRequest } from 'fastify'
import type { Context } from '../../../context'
import { recogniseText } from '../../../recognition/recognise-text'
import { Refusal } from '../../../refusal'
import { sharedSeedsOf } from '../../shell/shared-plugin-data'
import { seedCards } from './seed'

async function pictureOf(request: FastifyRequest): Promise<Buffer> {
  const part = await request.file()
  if (!part) throw new Refusal(400, '파일이 없습니다.')
  return part.toBuffer()
}

/** The cards themselves are plugin data; the server only finds their corners and reads their text. */
export function routes({ app, world }: Context): void {
  sharedSeedsOf(world).set('business-card', () => seedCards(world))

  app.post('/api/v1/card/detect', async (request) => {
    const { findCorners } = await import('./corners')
    const corners = findCorners(await pictureOf(request))
    // A picture without a recognisable card is still ok, with its own corners and `detected`
    // false; only undecodable bytes give `ok: false`.
    return { ok: corners !== undefined, ...corners }
  })

  app.post('/api/v1/ocr/recognize', async (request) => {
    const lines = await recogniseText(world, await pictureOf(request), { rim: 0.03 })
    return { ok: true, text: lines.map(({ text }) => text).join('\n') }
  })
}
