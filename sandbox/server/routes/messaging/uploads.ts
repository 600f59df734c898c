import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { storeUpload } from '../../world/uploads'

/** These open in the browser; any other file of a user is a download, since it would share the page's origin. */
const shownInPlace = /^(image\/(?!svg)|audio\/|video\/|application\/pdf$)/

/** Files that people send, below "/uploads/". Their keys can't be guessed; whoever has one and is signed in gets the file. */
export function routes({ app, world, asker }: Context): void {
  app.post('/api/v1/uploads', async (request) => {
    const part = await request.file()
    if (!part) throw new Refusal(400, '파일이 없습니다.')
    return storeUpload(world, part.filename || 'upload', part.mimetype, await part.toBuffer())
  })

  app.get<{ Params: { '*': string } }>('/uploads/*', async (request, reply) => {
    asker(request)
    const file = world.files.get(request.params['*'])
    if (!file) throw new Refusal(404, '파일을 찾을 수 없습니다.')
    const place = shownInPlace.test(file.mime) ? 'inline' : 'attachment'
    reply
      .type(file.mime)
      .header('content-disposition', `${place}; filename*=UTF-8''${encodeURIComponent(file.name)}`)
      .header('x-content-type-options', 'nosniff')
      .header('cache-control', 'private, max-age=31536000, immutable')
      .header('accept-ranges', 'bytes')
    if (place === 'attachment') reply.header('content-security-policy', 'sandbox')

    const range = rangeOf(request.headers.range, file.bytes.length)
    if (!range) return reply.send(Buffer.from(file.bytes))
    const { start, end } = range
    if (start > end) return reply.code(416).header('content-range', `bytes */${file.bytes.length}`).send()
    reply.code(206).header('content-range', `bytes ${start}-${end}/${file.bytes.length}`)
    return reply.send(Buffer.from(file.bytes.subarray(start, end + 1)))
  })
}

/** One span of bytes, as players ask for when they seek; a start behind the end can't be served. */
function rangeOf(header: string | undefined, size: number): { start: number; end: number } | undefined {
  const [, first = '', last = ''] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!first && !last) return undefined
  if (!first) return { start: Math.max(size - Number(last), 0), end: size - 1 }
  return { start: Number(first), end: Math.min(last ? Number(last) : size - 1, size - 1) }
}
