import { randomUUID } from 'node:crypto'
import type { Context } from '../../context'
import { sendFile, servePage, withHostScript } from '../../page'
import { Refusal } from '../../refusal'
import { type BundleFiles, openBundle } from '../../releases/signed-bundle'
import { fieldsOf, requiredText } from '../../request-fields'

/** The phone around the app's page hands it the shell; the page alone is no phone. */
const phoneScript = "if (parent === self) location.replace('/phone/'); else globalThis.phoneShell = parent.startApp(document)"

interface Downloaded {
  version: string
  files: BundleFiles
}

/** The app as it is installed on the phone, and the newer bundles of its page that live updates brought. */
export function routes({ app, page }: Context): void {
  if (page) servePage(app, '/phone/app/', page, phoneScript)

  const bundles = new Map<string, Downloaded>()
  app.get('/phone/bundles', async () => [...bundles].map(([id, { version }]) => ({ id, version })))
  app.post('/phone/bundles', async (request) => {
    const order = fieldsOf(request.body)
    const version = requiredText(order, 'version')
    const answer = await fetch(requiredText(order, 'address'))
    if (!answer.ok) throw new Refusal(502, `The bundle could not be downloaded: ${answer.status}`)
    const files = openBundle(Buffer.from(await answer.arrayBuffer()))
    files.set('index.html', withHostScript(files.get('index.html') ?? Buffer.of(), phoneScript))
    const id = randomUUID()
    bundles.set(id, { version, files })
    return { id, version }
  })
  app.get<{ Params: { id: string; '*': string } }>('/phone/bundles/:id/*', (request, reply) => {
    const { id, '*': path } = request.params
    const bundle = bundles.get(id)
    // The phone may name a bundle that went with an earlier run of the sandbox.
    return bundle ? sendFile(reply, bundle.files, path) : reply.redirect('/phone/app/')
  })
}
