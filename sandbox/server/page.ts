import { readFile, stat } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { FastifyInstance, FastifyReply } from 'fastify'

const mediaTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
}
const compressible = /^text|json|svg|wasm/
const compress = {
  br: (bytes: Buffer) => promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
}

/** An asset is the same for every host and every world of this process. */
const compressedAssets = new Map<string, Promise<Buffer>>()

/**
 * Serves a built page below a path as a web server would: compressed, named assets kept by the browser, everything else
 * asked for anew. A host that brings objects of its own puts them there with a script, which runs before the page's.
 */
export function servePage(app: FastifyInstance, path: string, folder: string, hostScript?: string | (() => Promise<string>)): void {
  const compressedPages = new Map<string, Promise<Buffer>>()
  const read = async (file: string) => {
    const bytes = await readFile(file)
    if (!hostScript || !file.endsWith('index.html')) return bytes
    return withHostScript(bytes, typeof hostScript === 'string' ? hostScript : await hostScript())
  }

  app.get(path.slice(0, -1), (_request, reply) => reply.redirect(path))
  app.get<{ Params: { '*': string } }>(`${path}*`, async (request, reply) => {
    const name = request.params['*'] || 'index.html'
    const file = join(folder, join('/', name))
    const found = await stat(file).catch(() => undefined)
    if (!found?.isFile()) return notFound(reply)

    const type = mediaTypes[extname(name)] ?? 'application/octet-stream'
    const isAsset = name.startsWith('assets/')
    reply.type(type).header('cache-control', isAsset ? 'public, max-age=31536000, immutable' : 'no-cache')
    if (!compressible.test(type)) return reply.send(await read(file))

    reply.header('vary', 'accept-encoding')
    const accepted = String(request.headers['accept-encoding'] ?? '')
    const encoding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
    if (!encoding) return reply.send(await read(file))
    const key = `${encoding} ${found.mtimeMs} ${file}`
    const compressed = isAsset ? compressedAssets : compressedPages
    const bytes = compressed.get(key) ?? read(file).then(compress[encoding])
    compressed.set(key, bytes)
    return reply.header('content-encoding', encoding).send(await bytes)
  })
}

/** The page with a script that runs before its own. */
export function withHostScript(page: Buffer, script: string): Buffer {
  return Buffer.from(page.toString().replace('<head>', () => `<head><script>${script}</script>`))
}

const notFound = (reply: FastifyReply) => reply.code(404).type('text/plain; charset=utf-8').send('Not found')

type Files = ReadonlyMap<string, string | Uint8Array>

/** Answers with one of the files of a page that is held in memory. */
export function sendFile(reply: FastifyReply, files: Files, path: string): FastifyReply {
  const name = path || 'index.html'
  const content = files.get(name)
  return content === undefined ? notFound(reply) : reply.type(mediaTypes[extname(name)] ?? 'application/octet-stream').send(content)
}

const builtSources = new Map<string, Promise<Files>>()

/** Serves a small page of the sandbox's own, built from its sources when it is first asked for. */
export function serveSources(app: FastifyInstance, path: string, folder: string): void {
  app.get<{ Params: { '*': string } }>(`${path}*`, async (request, reply) => {
    const building = builtSources.get(folder) ?? buildSources(folder)
    builtSources.set(folder, building)
    return sendFile(reply, await building, request.params['*'])
  })
}

async function buildSources(root: string): Promise<Files> {
  const { build } = await import('vite')
  const { default: tailwindcss } = await import('@tailwindcss/vite')
  const built = await build({
    root,
    plugins: [tailwindcss()],
    base: './',
    configFile: false,
    logLevel: 'error',
    resolve: { tsconfigPaths: true },
    build: { write: false, target: 'es2023' },
  })
  const outputs = [built].flat().flatMap((bundle) => ('output' in bundle ? bundle.output : []))
  return new Map(outputs.map((file) => [file.fileName, file.type === 'chunk' ? file.code : file.source]))
}
