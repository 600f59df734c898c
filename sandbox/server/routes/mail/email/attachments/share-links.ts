/*
 * Lets a sender manage the download links to files, and serves the files to visitors. The
 * management routes look only at the asker's own desk, whereas `serve` searches the desks of
 * everyone, since a visitor is known by nothing but the token. Each served file raises the link's
 * counter, which the single-use rule reads, and the sender is told through a push.
 */
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Context } from '../../../../context'
import { escapeHtml, plainPage } from '../../../../plain-page'
import { Refusal } from '../../../../refusal'
import { fieldsOf } from '../../../../request-fields'
import { isoTime } from '../../../../world/iso-time'
import { sendDownload } from '../post/files'
import { deskAsked } from '../post/finding'
import { postOfficeOf } from '../post/post-office'
import type { ShareLink } from '../post/records'

/**
 * Also called with `:link` to form the route pattern, so links and route cannot drift apart.
 */
export const shareLinkPath = (token: string) => `/mail-share/${token}`

/**
 * Tells only whether there is a password, never the password itself.
 */
function linkRecord({ token, file, expiresAt, once, downloads, lastDownloadAt, password }: ShareLink) {
  return {
    token,
    filename: file.filename,
    size: file.bytes.length,
    expires_at: isoTime(expiresAt),
    max_downloads: once ? 1 : null,
    download_count: downloads,
    last_downloaded_at: isoTime(lastDownloadAt),
    has_password: password !== undefined,
  }
}

const passwordForm =
  '<form method="post"><label>비밀번호 <input type="password" name="password" autofocus></label> <button>받기</button></form>'

/**
 * `text` is escaped, `form` goes in as markup and must therefore never hold foreign input.
 */
function sendPage(reply: FastifyReply, status: number, text: string, form = ''): FastifyReply {
  const title = '파일 받기'
  const style = 'body { max-width: 28rem; margin: 4rem auto; padding: 0 1rem; font-family: "Pretendard Variable", sans-serif }'
  const content = `<h1>${title}</h1><p>${escapeHtml(text)}</p>${form}`
  return reply.code(status).type('text/html; charset=utf-8').send(plainPage({ title, style, content }))
}

/** The sender's list of download links, and the page behind each, which is open to whoever has the link. */
export function shareLinkRoutes(context: Context): void {
  const { app, world } = context

  async function linkAsked(request: FastifyRequest) {
    const { desk, fields } = await deskAsked(context, request)
    const link = desk.links.find(({ token }) => token === fields.link)
    if (!link) throw new Refusal(404, '링크를 찾을 수 없습니다.')
    return { desk, link, fields }
  }

  app.get('/api/v1/mail/share-links', async (request) => ({
    links: (await deskAsked(context, request)).desk.links.map(linkRecord).reverse(),
  }))

  app.patch('/api/v1/mail/share-links/:link', async (request) => {
    const { link, fields } = await linkAsked(request)
    // The counter is not reset: a link already downloaded once closes at once when `once` is
    // switched on, and opens again when it is switched off.
    link.once = fields.once === true
    return { link: linkRecord(link) }
  })

  app.delete('/api/v1/mail/share-links/:link', async (request) => {
    const { desk, link } = await linkAsked(request)
    desk.links = desk.links.filter((other) => other !== link)
    return { ok: true }
  })

  async function serve(request: FastifyRequest, reply: FastifyReply) {
    const { desks } = await postOfficeOf(world)
    const sent = [...desks.values()].flatMap(({ owner, links }) => links.map((link) => ({ owner, link })))
    const found = sent.find(({ link }) => link.token === fieldsOf(request.params).link)
    if (!found) return sendPage(reply, 404, '회수되었거나 없는 링크입니다.')
    const { owner, link } = found
    // The moment of expiry itself already counts as too late.
    if (link.expiresAt <= world.now()) return sendPage(reply, 410, '기간이 지난 링크입니다.')
    if (link.once && link.downloads > 0) return sendPage(reply, 410, '이미 사용한 1회용 링크입니다.')
    if (link.password !== undefined) {
      // Showing the form is not a download. The form has no action, so it posts back to the same
      // address.
      if (request.method === 'GET') return sendPage(reply, 200, link.file.filename, passwordForm)
      if (fieldsOf(request.body).password !== link.password) return sendPage(reply, 403, '비밀번호가 맞지 않습니다.', passwordForm)
    }
    // No await lies between the single-use check and this line, so two simultaneous requests
    // cannot both pass it.
    link.downloads += 1
    link.lastDownloadAt = world.now()
    world.push([owner], { type: 'mail.share_downloaded', filename: link.file.filename })
    return sendDownload(reply, link.file)
  }

  // The form parser is registered in a scope of its own, so other routes keep theirs. The removal
  // comes first because Fastify throws when a content type gets a second parser.
  app.register(async (scope) => {
    const formType = 'application/x-www-form-urlencoded'
    scope.removeContentTypeParser(formType)
    scope.addContentTypeParser(formType, { parseAs: 'string' }, (_request, body, done) => {
      done(null, Object.fromEntries(new URLSearchParams(String(body))))
    })
    // Without `exposeHeadRoute: false` Fastify would add a HEAD route that runs `serve`, and a
    // mere HEAD request could use up a single-use link.
    scope.route({ method: ['GET', 'POST'], url: shareLinkPath(':link'), exposeHeadRoute: false, handler: serve })
  })
}
