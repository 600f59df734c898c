import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { SshAuth } from '~/platform/bridge/namespaces/desktop/ssh'
import { controlSandbox, type SandboxControl } from '../../server/control'
import { changeHostKey, cutSsh, readSshLogin } from '../../server/routes/tools/ssh-servers/switches'
import { type Sandbox, startSandbox } from '../../server/start'
import { smallCompany } from '../../server/testing/small-company'
import { openHostWindow, signInOnHost, type TestWindow } from '../testing/host-window'

let sandbox: Sandbox
let control: SandboxControl
let main: TestWindow

beforeEach(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
  main = await signInOnHost(sandbox.address, 'bom')
})
afterEach(() => sandbox.stop())

const patience = { timeout: 10_000, interval: 10 }

async function open(auth: SshAuth, host = 'localhost') {
  const id = String(await main.call('ssh.open', { host, port: 22, user: 'deploy', auth, cols: 80, rows: 24 }))
  const window = await openHostWindow(sandbox.address, main.machine, `?ssh-session=${id}`)
  const status = async () => fieldsOf(await window.call('ssh.getStatus', id))
  const until = (state: string) => vi.waitFor(async () => expect(await status()).toMatchObject({ state }), patience)
  const shown = () =>
    window
      .heard('ssh.onData')
      .map((output) => fieldsOf(output).data)
      .join('')
  const shows = (text: string) => vi.waitFor(() => expect(shown()).toContain(text), patience)
  const type = (text: string) => window.call('ssh.write', id, text)
  const trust = () => window.call('ssh.approveHostKey', { sessionId: id })
  return { id, window, status, until, shows, type, trust }
}

const records = async (filter: object = {}) =>
  fieldsOf(await main.call('ssh.recordings.query', { host: 'localhost', port: 22, ...filter })).records

test('a key is trusted once; a command is held back, masked and diagnosed; another key is noticed', async () => {
  const { password } = await control.turn(readSshLogin)
  const session = await open({ method: 'password', password })
  await session.until('awaiting-hostkey')
  await session.trust()
  await session.shows('$ ')

  await session.type('echo 가나다\x7f라 token=abc123\r')
  await session.shows('\r\n\x1b]133;C;cmdline_url=echo%20')
  await session.shows('가나라 token=abc123\r\n')
  await vi.waitFor(
    async () =>
      expect(await records()).toMatchObject([{ command: 'echo 가나라 token=‹redacted:kv›', exitCode: 0, analysis: { severity: 'ok' } }]),
    patience,
  )

  await session.type('false && rm -rf /\r')
  await vi.waitFor(
    () => expect(session.window.heard('ssh.onCommandBlocked')).toMatchObject([{ flags: [{ kind: 'rm-rf-root' }] }]),
    patience,
  )
  await session.window.call('ssh.confirmDangerous', session.id, false)
  expect(await main.call('ssh.exec', session.id, 'false && rm -rf /')).toMatchObject({ blocked: true, flags: [{ kind: 'rm-rf-root' }] })
  expect(await main.call('ssh.exec', session.id, 'cat nothing')).toMatchObject({ ok: true, exitCode: 1 })
  expect(await records({ onlyFailures: true })).toMatchObject([{ command: 'cat nothing', source: 'exec' }])

  const again = await open({ method: 'password', password })
  await again.until('connected')
  await control.turn(changeHostKey, { server: 'build' })
  const changed = await open({ method: 'password', password })
  await changed.until('awaiting-hostkey')
  expect(await changed.status()).toMatchObject({
    pendingPrompt: { kind: 'changed', previousFingerprints: [expect.stringMatching(/^SHA256:/)] },
  })

  await control.turn(cutSsh, { server: 'build' })
  await again.until('closed')
})

test('a key opens with its passphrase, and every refusal has an end', async () => {
  const { privateKey, passphrase } = await control.turn(readSshLogin)
  const byKey = await open({ method: 'key', privateKey, passphrase })
  await byKey.until('awaiting-hostkey')
  await byKey.trust()
  await byKey.until('connected')

  const refused = await Promise.all([
    open({ method: 'key', privateKey, passphrase: 'wrong' }),
    open({ method: 'key', privateKey: '-----BEGIN OPENSSH PRIVATE KEY-----\nbroken' }),
    open({ method: 'password', password: 'wrong' }),
    open({ method: 'password', password: 'x' }, 'elsewhere.example'),
  ])
  for (const session of refused) await session.until('error')
})

test('endless output stops at Ctrl+C', async () => {
  const { password } = await control.turn(readSshLogin)
  const session = await open({ method: 'password', password })
  await session.until('awaiting-hostkey')
  await session.trust()
  await session.shows('$ ')
  await session.type('yes\r')
  await session.shows('y\r\ny\r\n')
  await session.type('\x03')
  await session.shows('D;130')
})
