import { expect, test } from 'vitest'
import type { CommandAnalysis } from '~/platform/bridge/tool-records/ssh'
import { analysisNote } from '~/tools/windows/ssh/notes'
import { connectionRequest, formOf, isValidConnection } from './connection/connection-form'
import { stripTerminalEscapes } from './records/terminal-escapes'

test.each([
  ['\x1b[1;31m빨강\x1b[0m', '빨강'],
  ['\x1b]0;제목\x07본문\x1b]8;;https://a.example\x1b\\링크\x1b]8;;\x1b\\', '본문링크'],
  ['\x1b[?2004h\x1bM\x1b[2K', ''],
])('%j reads as %j', (output, text) => {
  expect(stripTerminalEscapes(output)).toBe(text)
})

const filled = { ...formOf({ host: ' db ', user: 'deploy' }), password: ' ' }

test.each([
  [{}, true],
  [{ host: '  ' }, false],
  [{ port: '0' }, false],
  [{ port: '65536' }, false],
  [{ port: '' }, false],
  [{ password: '' }, false],
  [{ method: 'key', privateKey: '\n\n-----BEGIN RSA PRIVATE KEY-----\nMII' }, true],
  [{ method: 'key', privateKey: 'ssh-ed25519 AAAA' }, false],
] as const)('a connection with %j can be made: %s', (change, isValid) => {
  expect(isValidConnection({ ...filled, ...change })).toBe(isValid)
})

test('what was left out stays out of the request', () => {
  expect(connectionRequest({ ...filled, method: 'key', privateKey: 'key' })).toEqual({
    host: 'db',
    port: 22,
    user: 'deploy',
    auth: { method: 'key', privateKey: 'key' },
  })
})

test('a diagnosis is noted in the terminal only when it worries, with three suggestions, and can send it no sequences', () => {
  const analysis: CommandAnalysis = {
    severity: 'warning',
    summary: '꽉 참\x1b[2J',
    issues: [],
    suggestedCommands: ['a', 'b', 'c', 'd', 'e'],
    engine: '',
    model: '',
  }
  expect(analysisNote({ ...analysis, severity: 'notice' })).toBe('')
  const note = analysisNote(analysis)
  expect(note).toContain('\x1b[93m')
  expect(note).not.toContain('\x1b[2J')
  expect(note.match(/↳/g)).toHaveLength(3)
})
