/*
 * Runs `createPluginDatabase` against a real SQLite in memory, so that the SQL it builds is
 * executed and not merely compared. Each test starts with an empty database behind
 * `api.plugin.storage`; every `open()` on it acts as a further window with its own preparation.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { idOf, jsonOf, listOf, recordOf, textOf } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPluginDatabase } from './plugin-database'
import { memoryDatabase } from './testing/memory-database'

/**
 * `order` is an SQL keyword and works as a column only because the names are quoted.
 */
const notes = { id: 'TEXT PRIMARY KEY', title: 'TEXT', pinned: 'INTEGER NOT NULL DEFAULT 0', tags: 'TEXT', order: 'INTEGER DEFAULT 5' }
const readNote = recordOf({ id: idOf, title: '', pinned: false, tags: jsonOf(listOf(textOf)), order: 0 })
const open = () => createPluginDatabase('notes', { tables: { notes } })
const all = (db: ReturnType<typeof open>) => db.rows(readNote, 'SELECT * FROM notes ORDER BY id')

let storage: ReturnType<typeof memoryDatabase>
beforeEach(() => {
  storage = memoryDatabase()
  standInApi({ plugin: { storage } })
})

test('records come back as they were written, changed and removed', async () => {
  const db = open()
  await db.insert('notes', { id: 'a', title: "it's", pinned: true, tags: ['x'] })
  await db.upsert('notes', { id: 'b', title: 'old', order: 1 })
  // The second upsert names no `order`, so the 1 of the first one stays.
  await db.upsert('notes', { id: 'b', title: 'new' })
  await db.insert('notes', { id: 'c' })
  // An undefined title is not written, and the empty patch after it runs no statement, as an
  // UPDATE needs at least one column.
  await db.update('notes', 'a', { order: 2, title: undefined })
  await db.update('notes', 'a', {})
  await db.remove('notes', 'c')
  expect(await all(db)).toEqual([
    { id: 'a', title: "it's", pinned: true, tags: ['x'], order: 2 },
    { id: 'b', title: 'new', pinned: false, tags: [], order: 1 },
  ])
  expect(await db.row(readNote, 'SELECT * FROM notes WHERE pinned = ?', [false])).toMatchObject({ id: 'b' })
})

test('two windows bring an older database up to date at once; an unreadable row costs only itself', async () => {
  const warn = vi.spyOn(console, 'warn')
  // SQLite accepts NULL in a TEXT primary key. Such a row has no readable id and is dropped from
  // the result.
  await storage.sqlExec('notes', "CREATE TABLE notes (id TEXT PRIMARY KEY, title TEXT); INSERT INTO notes VALUES ('a', 'kept'), (NULL, '')")
  const kept = [{ id: 'a', title: 'kept', pinned: false, tags: [], order: 5 }]
  expect(await Promise.all([all(open()), all(open())])).toEqual([kept, kept])
  expect(warn).not.toHaveBeenCalled()
})

test('the keys of an imported record never reach the SQL', async () => {
  const db = open()
  const imported = { id: 'a', 'title") VALUES (1); --': 'x' }
  await db.upsert('notes', imported)
  expect(await all(db)).toMatchObject([{ id: 'a', title: '' }])
})

test('the tables are created once for all calls, and again after that has failed', async () => {
  const exec = vi.spyOn(storage, 'sqlExec').mockRejectedValueOnce(new Error('locked'))
  const db = open()
  await expect(all(db)).rejects.toThrow('locked')
  await Promise.all([all(db), all(db)])
  // One call for the failed attempt and one CREATE TABLE shared by both later reads; a new table
  // lacks no column, so no ALTER follows.
  expect(exec).toHaveBeenCalledTimes(2)
})
