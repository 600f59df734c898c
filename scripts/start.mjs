import './node-version.mjs'
import { fork } from 'node:child_process'
import { existsSync, renameSync, rmSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { introductionText } from './introduction.mjs'
import { ensurePackages, runTool } from './packages.mjs'

const firstPort = Number(process.env.PORT ?? 4000)
const portsToTry = 20
const live = process.argv.includes('--dev')
/** In a company of 500 people with years behind it. */
const grown = process.argv.includes('--grown')

/** Tools that no menu leads to. */
const hiddenTools = ['digital-signage', 'file-vault', 'gantt-chart', 'minigame', 'niimbot-printer', 'vision']

/** Starts the sandbox in a process of its own; nothing when the port is taken. */
function startSandbox(port) {
  const process = fork(
    fileURLToPath(new URL('../sandbox/main.ts', import.meta.url)),
    ['--port', String(port), ...(live ? ['--live'] : []), ...(grown ? ['--grown'] : [])],
    {
      execArgv: ['--import', 'tsx'],
    },
  )
  return new Promise((resolve, reject) => {
    process.once('message', (message) => resolve(message.failure ? undefined : message))
    process.once('exit', (code) => reject(new Error(`The sandbox ended with code ${code}.`)))
  })
}

async function onFreePort(start) {
  for (let port = firstPort; port < firstPort + portsToTry; port++) {
    const started = await start(port)
    if (started) return started
    console.log(`Port ${port} is taken, trying ${port + 1}.`)
  }
  throw new Error(`Ports ${firstPort} to ${firstPort + portsToTry - 1} are all taken. Name another one: PORT=5000 npm start`)
}

/** The client from its sources, reloading on every change, in front of the sandbox. */
async function startLiveClient(sandbox, port) {
  const { createServer } = await import('vite')
  const client = await createServer({
    base: '/web/',
    server: {
      port,
      strictPort: true,
      host: '127.0.0.1',
      proxy: { '^/(?!web/)': { target: sandbox.address, ws: true } },
      // What `npm test` and `npm start` build there is no source.
      watch: { ignored: ['**/.cache/**'] },
    },
  })
  try {
    await client.listen()
    return { address: `http://127.0.0.1:${port}` }
  } catch (failure) {
    await client.close()
    if (!String(failure).includes('in use')) throw failure
  }
}

/** Builds beside the folder that another running server may serve, and changes the two in a moment. */
async function build(name, ...options) {
  const folder = fileURLToPath(new URL(`../${name}`, import.meta.url))
  const [built, old] = ['new', 'old'].map((state) => fileURLToPath(new URL(`../.cache/${name}-${state}`, import.meta.url)))
  await runTool('vite', 'build', '--logLevel', 'warn', '--outDir', built, '--emptyOutDir', ...options)
  rmSync(old, { recursive: true, force: true })
  if (existsSync(folder)) renameSync(folder, old)
  renameSync(built, folder)
  rmSync(old, { recursive: true, force: true })
}

async function introduce({ address }) {
  const answer = await fetch(`${address}/sandbox/introduction`)
  if (!answer.ok) throw new Error(`The sandbox could not introduce itself: ${await answer.text()}`)
  const { lines, people } = await answer.json()
  // The phone and newer releases consist of the built client.
  const paths = live
    ? { Parlora: '/web/', Desktop: '/desktop/', Kit: '/web/sandbox/kit/' }
    : { Parlora: '/web/', Desktop: '/desktop/', Phone: '/phone/', Releases: '/releases/', Kit: '/kit/' }
  const pages = Object.entries(paths).map(([label, path]) => ({ label, text: address + path }))
  const [tool, ...others] = hiddenTools
  const hidden = { label: 'In no menu', text: `${address}/desktop/#app-window?kind=plugin&arg=${tool} or ${others.join(', ')}` }
  console.log(introductionText({ lines: [...pages, hidden, ...lines], people }, process.stdout.columns))
}

try {
  ensurePackages()
  if (live) {
    console.log('Starting the client from its sources …')
    const sandbox = await startSandbox(0)
    await introduce(await onFreePort((port) => startLiveClient(sandbox, port)))
  } else {
    console.log('Building the client …')
    await Promise.all([build('dist'), build('dist-kit', '--config', 'sandbox/kit/vite.config.ts')])
    await introduce(await onFreePort(startSandbox))
  }
} catch (failure) {
  console.error(failure instanceof Error ? failure.message : failure)
  process.exit(1)
}
