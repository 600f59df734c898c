import { randomUUID } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import type { FastifyRequest } from 'fastify'
import { hostScript } from '../../../desktop/host-script'
import { createInstallation, type Installation } from '../../../desktop/process/installation'
import { publishedPlugins } from '../../../desktop/process/published-plugins'
import type { Context } from '../../context'
import { sendFile, servePage, serveSources, withHostScript } from '../../page'
import { Refusal } from '../../refusal'
import { fieldsOf, requiredText, textOf } from '../../request-fields'

const cookie = 'desktop'
/** Files and plugins come from others and are not to act in the user's name. */
const apart = { 'content-security-policy': 'sandbox allow-scripts allow-downloads' }

/** The desktop application at "/desktop/": each browser counts as a machine with an installation of its own. */
export function routes({ app, page, releases, world }: Context): void {
  if (!page) return
  const installations = new Map<string, Installation>()
  world.onEnd(() => {
    for (const installation of installations.values()) installation.stop()
  })

  function installationOf(request: FastifyRequest): Installation {
    const id = idOf(request)
    const installation = installations.get(id) ?? createInstallation(`http://${request.host}`, releases)
    installations.set(id, installation)
    return installation
  }

  app.register(async (scope) => {
    scope.addHook('onRequest', async (request, reply) => {
      if (idOf(request)) return
      reply.header('set-cookie', `${cookie}=${randomUUID()}; Path=/desktop; HttpOnly; SameSite=Strict`)
      return reply.redirect(request.url)
    })

    scope.get('/desktop/link', { websocket: true }, (socket, request) => {
      // Another page of this machine must not speak for the application.
      if (request.headers.origin !== `http://${request.host}`) return socket.terminate()
      installationOf(request).openWindow(socket, textOf(fieldsOf(request.query).window) ?? '')
    })

    scope.get('/desktop/sign-in', async (request, reply) =>
      reply.redirect(await installationOf(request).signInAddress(requiredText(fieldsOf(request.query), 'server'))),
    )
    scope.get('/desktop/signed-in', async (request, reply) => {
      await installationOf(request).completeSignIn(fieldsOf(request.query))
      return reply.type('text/html').send('<!doctype html><title>Parlora</title><script>close()</script>')
    })

    serveSources(scope, '/desktop/pictures/', fileURLToPath(new URL('../../../desktop/pictures', import.meta.url)))
    scope.get<{ Params: { id: string } }>('/desktop/plugins/:id', async (request, reply) => {
      const plugin = publishedPlugins.find(({ id }) => id === request.params.id)
      if (!plugin) throw new Refusal(404, 'No plugin has this name.')
      return reply.headers(apart).type('text/html').send(plugin.page)
    })
    scope.get('/desktop/folder/', async (request, reply) =>
      reply.type('text/html').send(folderPage([...installationOf(request).folder.keys()])),
    )
    scope.get<{ Params: { name: string } }>('/desktop/folder/:name', async (request, reply) => {
      const { name } = request.params
      const file = installationOf(request).folder.get(name)
      if (!file) throw new Refusal(404, 'The folder has no such file.')
      const disposition = `attachment; filename*=UTF-8''${encodeURIComponent(name)}`
      return reply
        .headers({ ...apart, 'content-disposition': disposition })
        .type('application/octet-stream')
        .send(file.bytes)
    })

    scope.addHook('preHandler', async (request, reply) => {
      const newer = request.routeOptions.url === '/desktop/*' && installationOf(request).screens()
      if (!newer) return
      const path = textOf(fieldsOf(request.params)['*']) || 'index.html'
      const index = newer.get('index.html') ?? Buffer.of()
      return sendFile(reply, path === 'index.html' ? new Map([[path, withHostScript(index, await hostScript())]]) : newer, path)
    })
    servePage(scope, '/desktop/', page, hostScript)
  })
}

function idOf(request: FastifyRequest): string {
  return request.headers.cookie?.match(`\\b${cookie}=([\\w-]+)`)?.[1] ?? ''
}

function folderPage(names: string[]): string {
  const escaped = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  const rows = names.map((name) => `<li><a href="${encodeURIComponent(name)}">${escaped(name)}</a></li>`)
  return `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<link rel="icon" href="data:,">
<title>다운로드</title>
<style>body { margin: 24px; color: #1e293b; font: 14px/24px system-ui, sans-serif }</style>
<h1>다운로드</h1>
${rows.length ? `<ul>${rows.join('')}</ul>` : '<p>저장한 파일이 없습니다.</p>'}`
}
