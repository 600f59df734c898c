/*
 * Drives a real agent folder on disk: the tests drop command files into it as another program
 * would, then look at what is handed over, answered and logged. Each test gets a folder of its
 * own.
 */
import { existsSync } from 'node:fs'
import { mkdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { type AgentFolder, createAgentFolder } from './agent-folder'

let folder: AgentFolder
beforeEach(async () => {
  folder = await createAgentFolder()
})
// The last test has already removed its folder by then; removing it again does no harm, because
// rmSync runs with force.
afterEach(() => folder.remove())

const leave = (name: string, text: string) => writeFile(join(folder.path, 'commands', name), text)
const resultOf = async (name: string) => JSON.parse(await readFile(join(folder.path, 'results', name), 'utf8'))

// Ids count the files as they are taken, so 1.json gets id 1 although it was written second. The
// draft and the directory get none.
test('commands are handed over once, in the order of their names; what is none gets its result at once', async () => {
  await leave('2.json', '{"method":"next","id":"../../state"}')
  await leave('1.json', '{"method":"getItem","args":{"id":"CR-1"}}')
  await leave('3.json', '[]')
  await leave('4.json.draft', '{')
  await mkdir(join(folder.path, 'commands', '5.json'))
  expect(await folder.takeCommands()).toEqual([
    { id: '1', method: 'getItem', args: { id: 'CR-1' } },
    { id: '2', method: 'next', args: {} },
  ])
  expect(await folder.takeCommands()).toEqual([])
  expect(await resultOf('3.json')).toMatchObject({ ok: false, error: 'not a JSON object' })

  await folder.writeResult('2', { ok: true, method: 'next', result: [] })
  expect(await resultOf('2.json')).toEqual({ id: '2', ok: true, method: 'next', result: [] })
  // An id is looked up among the waiting commands before a path is built, so an unknown one throws
  // and writes nothing.
  await expect(folder.writeResult('../2', { ok: true })).rejects.toThrow()
  // The log follows the order of the answers: 3 was refused during takeCommands, before 2 got its
  // result.
  expect(await folder.audit()).toMatchObject([
    { id: '3', ok: false },
    { id: '2', ok: true },
  ])
})

test('only its owner may open it, and it goes with the sandbox', async () => {
  // The mask strips the file type bits from the mode and leaves the permissions.
  expect((await stat(folder.path)).mode & 0o777).toBe(0o700)
  folder.remove()
  expect(existsSync(folder.path)).toBe(false)
})
