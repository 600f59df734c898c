import { execFileSync, fork } from 'node:child_process'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { nextMessages } from './data.mjs'

const root = fileURLToPath(new URL('..', import.meta.url))
const viewer = 'p0'

let data
let server
let address
/** By which each colleague writes. */
const tokens = new Map()
let open

async function post(path, body, token = '') {
  const headers = { 'content-type': 'application/json', 'x-client-token': token }
  const answer = await fetch(address + path, { method: 'POST', headers, body: JSON.stringify(body) })
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`)
  return answer.json()
}

/** This client, for the bench that compares clients on the same messages. */
export default {
  name: 'Parlora',
  message: '[data-msg-id]',

  async start(setup) {
    data = setup.data
    const page = join(setup.folder, 'page')
    execFileSync(join(root, 'node_modules/.bin/vite'), ['build', '--outDir', page, '--emptyOutDir', '--logLevel', 'warn'], {
      cwd: root,
      stdio: 'inherit',
    })
    server = fork(join(root, 'bench/server.ts'), [String(setup.port), page], { cwd: root, execArgv: ['--import', 'tsx'] })
    address = await new Promise((resolve) => server.once('message', resolve))
  },

  /**
   * Starts the company afresh, since the run before left its messages there. Signs in on a page of its own and opens the
   * first channel, so that the measured start finds a session but no cached file.
   */
  async open(page) {
    open = 0
    await post('/sandbox/reset', {})
    for (const { id } of data.people) tokens.set(id, (await post('/sandbox/sign-in', { person: id })).client_token)
    const login = await page.context().newPage()
    await login.goto(`${address}/web/`)
    await login.getByRole('button', { name: '주식회사 Brevant' }).click()
    await login.getByRole('button', { name: 'BVT 통합 로그인' }).click()
    await login.getByRole('button', { name: data.people.find(({ id }) => id === viewer).name }).click()
    await login.getByText(data.channels[0].name, { exact: true }).first().click()
    await login.locator('[data-msg-id]').first().waitFor()
    await wait(2500)
    const devtools = await login.context().newCDPSession(login)
    await devtools.send('Network.clearBrowserCache')
    await login.close()
    await page.goto(`${address}/web/`)
  },

  async switchTo(page, channel) {
    open = channel
    await page.locator(`[title="${data.channels[channel].name}"]`).click()
  },

  /** Sent evenly over one second; the server takes them in one by one, in their order. */
  async receive(count) {
    const start = performance.now()
    let sent = Promise.resolve()
    for (const [i, { author, text }] of nextMessages(data, open, count).entries()) {
      const early = start + (i * 1000) / count - performance.now()
      if (early > 0) await wait(early)
      const writer = tokens.get(author === viewer ? 'p1' : author)
      sent = sent.then(() => post('/api/v1/messages', { channel: `channel-${open}`, body: text }, writer))
    }
    await sent
  },

  async scrollUp(page) {
    await page.mouse.move(900, 400)
    await page.mouse.wheel(0, -120)
  },

  stop() {
    server.kill()
  },
}
