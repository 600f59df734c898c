import { fileURLToPath } from 'node:url'

const fileHere = (path: string) => fileURLToPath(new URL(path, import.meta.url))
let building: Promise<string> | undefined

/** The script that puts `api` and `toast` into every window before any other runs; built when it is first asked for. */
export function hostScript(): Promise<string> {
  building ??= buildHostScript()
  return building
}

async function buildHostScript(): Promise<string> {
  const { build } = await import('vite')
  const built = await build({
    configFile: false,
    logLevel: 'error',
    define: { 'process.env.NODE_ENV': '"production"' },
    resolve: {
      tsconfigPaths: true,
      // The web adapter's own code runs here as it is; only what it keeps is kept by the host's process.
      alias: [{ find: /^.*\/secure-store$/, replacement: fileHere('page/secure-store.ts') }],
    },
    build: {
      write: false,
      target: 'es2023',
      lib: { entry: fileHere('page/main.ts'), formats: ['iife'], name: 'desktopHost' },
    },
  })
  const [script] = [built].flat().flatMap((bundle) => ('output' in bundle ? bundle.output : []))
  if (script?.type !== 'chunk') throw new Error('The host script was not built.')
  return script.code.replaceAll('</script', '<\\/script')
}
