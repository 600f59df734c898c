import sqlite from 'node-sqlite3-wasm'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import type { Bridge } from '~/platform/bridge/bridge'
import type { SharedEntry } from '~/platform/bridge/namespaces/plugins'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { manifest } from '..'
import { createCardSession } from '../session/card-session'
import { cardRecordOf } from './card'
import { ensureSchema, listCards, upsertCard } from './card-table'
import { storeCardChanges, syncSharedCards, withdrawCard } from './shared-cards'

/**
 * Anything but a string or a number is bound as null, `undefined` included.
 */
const valuesOf = (parameters: unknown[] = []) =>
  parameters.map((value) => (typeof value === 'string' || typeof value === 'number' ? value : null))

/**
 * `entries` is handed out by reference, so a test can alter an entry and the next read sees it.
 * The functions in `shared` are spread first, so `list`, `get` and `delete` can't be replaced
 * through it.
 */
function openDevice(entries: Partial<SharedEntry>[] = [], shared: Partial<Bridge['plugin']['shared']> = {}) {
  const database = new sqlite.Database()
  onTestFinished(() => database.close())
  standInApi({
    plugin: {
      storage: {
        sqlExec: async (_, sql) => void database.exec(sql),
        sqlQuery: async (_, sql, parameters) => database.all(sql, valuesOf(parameters)),
        sqlRun: async (_, sql, parameters) => ({ lastInsertRowid: Number(database.run(sql, valuesOf(parameters)).lastInsertRowid) }),
      },
      shared: {
        ...shared,
        list: async () => entries,
        get: async (_, key) => {
          // Stands for a failure that says nothing about whether the entry exists, unlike an
          // unknown key, which gives `undefined`.
          if (key === 'card:unread') throw new Error('HTTP 503')
          return entries.find((entry) => entry.key === key)
        },
        delete: async () => ({}),
      },
    },
  })
  return { database, context: createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true }) }
}

test('the merge passes over removed entries and bad fields, and the selected card follows later changes', async () => {
  // Only the first entry should become a row: the second is marked as deleted, and the key of the
  // third lacks the card prefix.
  const { context } = openDevice([
    { key: 'card:a', value: { name: '김서준', email: { bad: true } }, created_by: 'harin.park' },
    { key: 'card:gone', value: null, deleted_at: '2026-01-01' },
    { key: 'settings', value: { name: '설정' } },
  ])
  const session = createCardSession(context)
  const subscribing = vi.spyOn(context.storage.shared ?? { onChange() {} }, 'onChange')
  onTestFinished(syncSharedCards(context, session.refreshCards))
  // A change emitted before the subscription would reach nobody, so the test waits for it.
  await vi.waitFor(() => expect(subscribing).toHaveBeenCalled())
  const change = (fields: { key: string; value?: unknown; action?: string }) =>
    emit(api.plugin.shared.onChange, { type: 'shared-plugin-data:changed', plugin_id: manifest.id, ...fields })
  // The list that is on its way does not know of this.
  change({ key: 'card:late', value: { name: '이하린' } })
  // Two cards: `card:a` from the list and `card:late` from the event.
  await vi.waitFor(() => expect(session.getState().cards).toHaveLength(2))
  const merged = session.getState().cards.find(({ shared_key }) => shared_key === 'card:a')
  expect(merged).toMatchObject({ name: '김서준', email: null, image_url: '', created_by: 'harin.park' })

  if (merged) session.select(merged)
  change({ key: 'card:late', action: 'delete' })
  // The insertion and deletion of `card:b` follow each other without a wait. If the deletion ran
  // first, the row would be left over and the final list would have two cards.
  change({ key: 'card:b', value: { name: '잠깐' } })
  change({ key: 'card:b', action: 'delete' })
  change({ key: 'card:a', value: { name: '김서진' } })
  await vi.waitFor(() => expect(session.getState()).toMatchObject({ cards: [{ name: '김서진' }], selected: { name: '김서진' } }))
})

test('a save and its own change event, side by side, leave one row', async () => {
  const { context } = openDevice()
  await ensureSchema(context)
  const record = cardRecordOf({ name: '김서준' })
  // Whichever inserts second breaks the UNIQUE key, and its retry finds the row and updates it, so
  // both answer with id 1.
  expect(await Promise.all([upsertCard(context, record), upsertCard(context, record)])).toEqual([1, 1])
})

test('a table without the column for the photo takes the other fields, and gets the column at the next start', async () => {
  const { context, database } = openDevice()
  await ensureSchema(context)
  database.exec('ALTER TABLE cards DROP COLUMN original_image_url')
  const record = cardRecordOf({ name: '김서준', original_image_url: '/uploads/a.png' })
  await upsertCard(context, record)
  // The first write inserts and this one updates, so both wordings of SQLite's missing-column
  // message are met.
  await upsertCard(context, { ...record, title: '과장' })
  expect(await listCards(context)).toMatchObject([{ title: '과장', original_image_url: null }])
  await ensureSchema(context)
  await upsertCard(context, record)
  // The title is null again because a write sets every column, and this record has no title.
  expect(await listCards(context)).toMatchObject([{ title: null, original_image_url: '/uploads/a.png' }])
})

test('of the cards that the user deletes, those stay that colleagues still share', async () => {
  // One entry is live and one is marked as deleted. `card:unknown` has no entry at all, and
  // reading `card:unread` fails.
  const { context } = openDevice([{ key: 'card:held' }, { key: 'card:removed', deleted_at: '2026-01-01' }])
  await ensureSchema(context)
  const keys = ['card:held', 'card:removed', 'card:unknown', 'card:unread']
  for (const shared_key of keys) await upsertCard(context, cardRecordOf({ shared_key }))
  // `allSettled`, because the withdrawal of `card:unread` rejects and must not end the test.
  await Promise.allSettled((await listCards(context)).map((card) => withdrawCard(context, card)))
  // Of the last one it could not be read.
  expect((await listCards(context)).map((card) => card.shared_key).sort()).toEqual(['card:held', 'card:unread'])
})

test('a save of one field keeps what a colleague changes of the others, even in the same moment', async () => {
  const opened = cardRecordOf({ shared_key: 'card:a', name: '김서준', title: '과장', image_url: '/uploads/a.png' })
  const entry = { key: 'card:a', value: { ...opened, title: '부장' }, updated_at: '1' }
  const { context } = openDevice([entry], {
    set: async (_, key, value, expected) => {
      // Plays a colleague who saves between the read and the write. The first try expects version
      // 1, the entry gains a phone number and moves to version 2, and the next line answers with a
      // conflict. The second try reads version 2 and goes through.
      if (expected === '1') Object.assign(entry, { value: { ...entry.value, phone: '02-1' }, updated_at: '2' })
      if (expected !== entry.updated_at) throw new Error('HTTP 409')
      return { ...entry, key, value, created_by: '', last_updated_by: '', subscribers: [] }
    },
  })
  await ensureSchema(context)
  await storeCardChanges(context, opened, { ...opened, name: '김서진' })
  // The name comes from this save, the title from the entry as first read, and the phone from the
  // change made in between.
  expect(await listCards(context)).toMatchObject([{ name: '김서진', title: '부장', phone: '02-1', image_url: '/uploads/a.png' }])
})

test('a card whose newest record can’t be read is saved from the one at hand, with what a colleague has changed of it', async () => {
  const set = vi.fn()
  const { context } = openDevice([], { set })
  await ensureSchema(context)
  const opened = cardRecordOf({ shared_key: 'card:unread', name: '김서준', title: '과장' })
  // The device's row already has a colleague's title, "부장", while the form was opened with "과장".
  await upsertCard(context, { ...opened, title: '부장' })
  await storeCardChanges(context, opened, { ...opened, name: '김서진' })
  const saved = { ...opened, name: '김서진', title: '부장' }
  // The expected version is `undefined`, since no entry could be read to take one from. The name
  // is the edited one, and the title comes from the device's row.
  expect(set).toHaveBeenCalledExactlyOnceWith('business-card', 'card:unread', saved, undefined)
  expect(await listCards(context)).toMatchObject([{ name: '김서진', title: '부장' }])
})
