/*
 * Gives each browser its own desktop installation, recognised by a cookie. A hook on every request
 * in the scope finds or creates the installation and notes it for that request; the handlers then
 * fetch it through installationOf. A second hook, just before the handler, serves newer screens in
 * place of the built page if the installation has them. All installations share one trouble
 * object, and they run until the world ends.
 */
import { randomUUID } from 'node:crypto'
import { fileURLToPath } from 'node:url'
import type { FastifyRequest } from 'fastify'
import { hostScript } from '../../../desktop/host-script'
import { publishedPlugins } from '../../../desktop/namespaces/plugins/published-plugins'
import { createCallTrouble } from '../../../desktop/process/call-trouble'
import type { Installation } from '../../../desktop/process/installation'
import type { Context } from '../../context'
import { sendFile, servePage, serveSources, withHostScript } from '../../page'
import { Refusal } from '../../refusal'
import { fieldsOf, requiredText, textOf } from '../../request-fields'

const cookie = 'desktop'
/** Files and plugins come from others and are not to act in the user's name. */
const apart = { 'content-security-policy': 'sandbox allow-scripts allow-downloads' }

/** An event for the windows of somebody's installations, or of everybody's. */
export interface HostEventOrder {
  event: string
  payload?: unknown
  /**
   * Left out, the event goes to everybody.
   */
  person?: string
}

/** The desktop application at "/desktop/": each browser counts as a machine with an installation of its own. */
export function routes({ app, page, releases, world }: Context): void {
  // Holds promises, so a browser's requests that come during its installation wait for the same
  // one.
  const installations = new Map<string, Promise<Installation>>()
  const allInstallations = () => Promise.all(installations.values())
  const trouble = createCallTrouble()
  world.onEnd(async () => {
    trouble.plans.clear()
    // Waits for installations still under way, so that these are stopped too.
    for (const installation of await allInstallations()) installation.stop()
  })

  async function install(address: string): Promise<Installation> {
    // Loaded with the first installation; the import above is for types only and vanishes at run
    // time.
    const { createInstallation } = await import('../../../desktop/process/installation')
    return createInstallation({ address, world, releases, trouble })
  }

  // Weak, so an entry goes when its request does.
  const askingInstallations = new WeakMap<FastifyRequest, Installation>()
  function installationOf(request: FastifyRequest): Installation {
    const installation = askingInstallations.get(request)
    if (!installation) throw new Refusal(400, 'The request comes from no installation.')
    return installation
  }

  trouble.plans.serve(app, 'calls')
  app.post<{ Body: HostEventOrder }>('/sandbox/host-event', async ({ body: { event, payload, person } }) => {
    for (const installation of await allInstallations()) {
      // Compares with who is signed in at this moment, not with who was when the installation
      // began.
      if (!person || installation.user() === person) installation.tell(event, payload)
    }
    return {}
  })

  // Hooks added inside a registered scope hold for its routes only, so the event route above needs
  // no cookie.
  app.register(async (scope) => {
    scope.addHook('onRequest', async (request, reply) => {
      const id = idOf(request)
      // A browser without the cookie is sent to the same address again and returns with it. The
      // cookie's path keeps it to the desktop's routes.
      if (!id)
        return reply.header('set-cookie', `${cookie}=${randomUUID()}; Path=/desktop; HttpOnly; SameSite=Strict`).redirect(request.url)
      // No await lies between get and set; otherwise the parallel requests of one page could each
      // start an installation. The address is the host that the first of them used.
      const installing = installations.get(id) ?? install(`http://${request.host}`)
      installations.set(id, installing)
      askingInstallations.set(request, await installing)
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
      // Awaited first, because the page that follows closes its own window.
      await installationOf(request).completeSignIn(fieldsOf(request.query))
      return reply.type('text/html').send('<!doctype html><title>Parlora</title><script>close()</script>')
    })

    for (const name of ['pictures', 'picture-editor']) {
      serveSources(scope, `/desktop/${name}/`, fileURLToPath(new URL(`../../../desktop/${name}`, import.meta.url)))
    }
    scope.get<{ Params: { id: string } }>('/desktop/plugins/:id', async (request, reply) => {
      const plugin = publishedPlugins.find(({ id }) => id === request.params.id)
      if (!plugin) throw new Refusal(404, 'No plugin has this name.')
      // The sandbox policy lacks allow-same-origin, so the plugin's page runs in an origin of its
      // own, without access to the application's cookies or storage.
      return reply.headers(apart).type('text/html').send(plugin.page)
    })
    scope.get('/desktop/folder/', async (request, reply) =>
      reply.type('text/html').send(folderPage(installationOf(request).folder.names())),
    )
    scope.get<{ Params: { name: string } }>('/desktop/folder/:name', async (request, reply) => {
      const { name } = request.params
      const file = installationOf(request).folder.get(name)
      if (!file) throw new Refusal(404, 'The folder has no such file.')
      // Header values can't carry Korean letters as they are; this form takes the name as
      // percent-encoded UTF-8.
      const disposition = `attachment; filename*=UTF-8''${encodeURIComponent(name)}`
      return reply
        .headers({ ...apart, 'content-disposition': disposition })
        .type('application/octet-stream')
        .send(file.bytes)
    })

    scope.addHook('preHandler', async (request, reply) => {
      // Compares the route's pattern, not the address asked for, so the link, sign-in, plugin and
      // folder routes keep their own handlers. Without newer screens the request goes on to its
      // route.
      const newer = request.routeOptions.url === '/desktop/*' && installationOf(request).screens()
      if (!newer) return
      const path = textOf(fieldsOf(request.params)['*']) || 'index.html'
      const index = newer.get('index.html') ?? Buffer.of()
      // Only index.html gets the host script, added at the moment of sending; other files leave
      // the bundle unchanged.
      return sendFile(reply, path === 'index.html' ? new Map([[path, withHostScript(index, await hostScript())]]) : newer, path)
    })
    if (page) return servePage(scope, '/desktop/', page, hostScript)
    // With `npm run dev` the client from its sources stands in front of this server.
    scope.get('/desktop/', async ({ host }, reply) => {
      const client = await fetch(`http://${host}/web/`)
      return reply.type('text/html').send(withHostScript(Buffer.from(await client.arrayBuffer()), await hostScript()))
    })
  })
}

function idOf(request: FastifyRequest): string {
  // "desktop=ab-12; x=1" gives "ab-12". Without the cookie the result is empty, which the hook
  // takes for a new browser.
  return request.headers.cookie?.match(`\\b${cookie}=([\\w-]+)`)?.[1] ?? ''
}

function folderPage(names: string[]): string {
  // Turns "<" into "&#60;", so a file name can't become markup.
  const escaped = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
  // The links are relative and rely on the slash at the end of the folder's address.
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
