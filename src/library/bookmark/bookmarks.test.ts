/*
 * Runs the bookmark library against an in-memory database and a stubbed host, from address rules
 * and form filling to search, sharing, import and export. The tests share one database and one set
 * of mocks, which beforeEach empties. Most rows come from store and most shared entries from
 * entry; results are then read back through the library's own queries. The search index is absent
 * at the start of each test, so a test that wants it has to call ensureBookmarkSchema itself.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { draftOf, initialForm, isUndescribed, withMetadata } from './edit/form'
import { writeNetscapeBookmarks } from './exchange/export'
import { importBookmarks } from './exchange/import'
import { manifest } from './index'
import { splitBookmarkHighlight } from './list/highlight'
import { mergeSharedBookmarkChange, pullSharedInventory } from './sharing/mirror'
import { overrideSharedBookmark, pushBookmarkIfNew } from './sharing/share'
import { bookmarkCounts, buildGroupTree } from './sidebar/group-tree'
import { findBookmark, insertBookmark, listBookmarks, updateBookmark } from './store/bookmarks'
import { database, ensureBookmarkSchema } from './store/database'
import { bookmarkGroupPath, groupsById } from './store/group-paths'
import { deleteBookmarkGroup, listBookmarkGroups } from './store/groups'
import { type BookmarkRecord, newBookmark, newBookmarkGroup } from './store/records'
import { searchBookmarks } from './store/search'
import { identifyPage, normalizeBookmarkUrl } from './store/urls'

/**
 * The signed-in user. Entries made by the entry helper belong to a colleague, so ownership shows
 * in who is named.
 */
const me = 'me@firm.example'
const sql = memoryDatabase()
/**
 * Stands for the shared inventory; each sharing test decides what these calls answer.
 */
const shared = { list: vi.fn(), get: vi.fn(), set: vi.fn() }
let context: PluginContext

beforeEach(async () => {
  // Also drops answers queued or set by an earlier test, so it has to come before anything is set
  // up for the next one.
  vi.resetAllMocks()
  standInApi({ plugin: { storage: sql, shared } })
  context = {
    ...createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true }),
    notify: vi.fn(),
    log: { info: vi.fn(), warn: vi.fn(), error: vi.fn() },
  }
  // The tables must exist before they can be emptied below.
  await database.ready()
  // The index and its triggers are made by ensureBookmarkSchema in some tests and would otherwise
  // carry over into those that search without an index.
  for (const trigger of ['ai', 'ad', 'au']) await database.run(`DROP TRIGGER IF EXISTS bookmarks_${trigger}`)
  await database.run('DROP TABLE IF EXISTS bookmarks_fts')
  for (const table of ['bookmarks', 'bookmark_groups']) await database.run(`DELETE FROM ${table}`)
})

/**
 * Stores a row under the normalized address and returns the object that was inserted, not a row
 * read back. The title is the address as given, and fields are applied last, so a test can
 * override anything, including the id.
 */
async function store(address: string, fields: Partial<BookmarkRecord> = {}): Promise<BookmarkRecord> {
  const content = { ...(await identifyPage(address)), title: address, description: null, favicon_url: null, group_id: null, tags: [] }
  const bookmark = { ...newBookmark(content), ...fields }
  await insertBookmark(bookmark)
  return bookmark
}

/**
 * An entry as the shared inventory hands it out. The value may have any shape, which lets tests
 * pass malformed ones. The user isn't among the subscribers, so a bookmark pulled from it counts
 * as not subscribed unless a test says otherwise.
 */
const entry = <Value>(id: string, value: Value) => ({
  key: `bookmark:${id}`,
  value,
  created_by: 'kim@firm.example',
  last_updated_by: 'kim@firm.example',
  updated_at: 'v1',
  subscribers: ['kim@firm.example'],
  deleted_at: null,
})

test.each([
  [' firm.example ', 'https://firm.example/'],
  ['HTTP://Firm.Example:80/Docs//?q=1#top', 'http://firm.example/Docs?q=1'],
  ['firm.example//', 'https://firm.example/'],
  ['firm.example/app/#/orders/', 'https://firm.example/app#/orders/'],
  ['firm.example/#!orders', 'https://firm.example/#!orders'],
  ['no host', 'https://no host'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
])('%j is stored as %j', (typed, stored) => expect(normalizeBookmarkUrl(typed)).toBe(stored))

// Follows one form through a pause in the middle of typing an address, with a title and an icon
// that differ for each address.
test('what the form filled in for a half-typed address gives way to the whole one, what was typed stays', async () => {
  const page = (address: string) => ({
    url: normalizeBookmarkUrl(address),
    title: address,
    description: null,
    favicon_url: `${address}/icon`,
  })
  // The empty title and icon are filled with wiki.f and wiki.f/icon, and the metadata is
  // remembered in filled.
  const half = withMetadata({ ...initialForm(null, null), url: 'wiki.f' }, page('wiki.f'))
  expect(isUndescribed(half)).toBe(true)
  // Only the address moves on. The title still equals the one in filled, so it counts as untyped
  // and the next metadata may replace it.
  const whole = { ...half, url: 'wiki.firm.example' }
  expect(withMetadata(whole, page('wiki.firm.example'))).toMatchObject({
    title: 'wiki.firm.example',
    favicon_url: 'wiki.firm.example/icon',
  })
  expect(await draftOf(whole), 'What the field shows is saved').toMatchObject({
    title: 'wiki.f',
    favicon_url: 'https://wiki.firm.example/favicon.ico',
  })
})

// As a regular expression, c++ would not even compile. The comma separates two words, case is
// ignored, and the marked pieces keep the spelling of the text: CAF marks Caf.
test('the words of a search are marked as they are written, not as patterns', () => {
  const marked = splitBookmarkHighlight('C++ and Café', 'c++, CAF').filter((piece) => piece.marked)
  expect(marked.map(({ text }) => text)).toEqual(['C++', 'Caf'])
})

describe('searching', () => {
  // Titles in the order in which the search returns them, so these tests check ranking as well as
  // matches.
  const titles = async (text: string, scope?: 'mine' | 'shared') => (await searchBookmarks(context, text, scope)).map(({ title }) => title)

  test('works without the index, and an index made later knows the old rows and follows changes', async () => {
    const { id } = await store('a.example', { title: 'Café 메뉴판', tags: ['디자인'] })
    expect(await titles('뉴판')).toEqual(['Café 메뉴판'])
    // The search without an index is reported once. The same expectation at the end shows that the
    // later searches, which have the index, add no warning.
    expect(context.log.warn).toHaveBeenCalledOnce()

    await ensureBookmarkSchema(context)
    // The second call must change nothing, as the schema may be ensured on a database that has it
    // already.
    await ensureBookmarkSchema(context)
    // A stray quote must not break the query. The row was stored before the index existed, and it
    // is found by an unaccented word from its title together with the beginning of its tag.
    expect(await titles('"cafe, 디자')).toEqual(['Café 메뉴판'])
    // Nothing rebuilds the index after this write: the old title has to disappear from it and the
    // new one appear by themselves.
    await updateBookmark(id, { title: '정말?!' })
    expect(await titles('cafe')).toEqual([])
    // A text of punctuation alone still has to match.
    expect(await titles('?!')).toEqual(['정말?!'])
    expect(context.log.warn).toHaveBeenCalledOnce()
  })

  // The second row has much the same letters but other punctuation and another page number, so a
  // search that dropped the signs could return both.
  test.each(['node.js', 'q&a', 'https://Firm.example/docs?page=2', 'c++'])('finds %s as it is written', async (text) => {
    await ensureBookmarkSchema(context)
    await store('firm.example/docs?page=2', { title: 'C++, Node.js: Q&A' })
    await store('firm.example/docs?page=3', { title: 'node, a js, q' })
    expect(await titles(text)).toEqual(['C++, Node.js: Q&A'])
  })

  // Both ways of searching, with and without the index, must give the same answers.
  test.each([true, false])('keeps to its scope, pinned first (index: %s)', async (hasIndex) => {
    if (hasIndex) await ensureBookmarkSchema(context)
    await store('a.example', { title: 'own' })
    // Belongs to both scopes, being shared and subscribed to. Its update time of 1 is very early,
    // so it comes first because of the pin and not as a recent change.
    await store('b.example', { title: 'subscribed', shared: 1, am_i_subscribed: 1, pinned: 1, updated_at: 1 })
    await store('c.example', { title: 'theirs', shared: 1 })
    expect(await titles('example', 'mine')).toEqual(['subscribed', 'own'])
    expect(await titles('example', 'shared')).toEqual(['subscribed', 'theirs'])
  })
})

describe('sharing', () => {
  // Five rows or entries matter here: a is shared and stays, gone and made are deleted remotely
  // but were the user's, theirs is deleted and was a colleague's, and x, y and z have values of
  // the wrong types.
  test('a pull passes over malformed entries, keeps what is the user’s own, and frees deleted ones', async () => {
    await store('a.example', { id: 'a', pinned: 1, group_id: 'g', favicon_url: 'icon' })
    // Created by nobody in particular, but was_mine is set, which is enough for the row to outlive
    // its shared entry.
    await store('gone.example', { id: 'gone', shared: 1, shared_updated_at: 'v0', was_mine: 1, updated_at: 2 })
    await store('made.example', { id: 'made', shared: 1, created_by: me, updated_at: 1 })
    await store('theirs.example', { id: 'theirs', shared: 1, created_by: 'kim@firm.example' })
    shared.list.mockResolvedValue([
      entry('x', { url: 5 }),
      entry('y', { url: 'y.example', tags: 'one' }),
      entry('z', { url: 'z.example', title: {} }),
      ...['gone', 'made', 'theirs'].map((id) => ({ ...entry(id, null), deleted_at: 'then' })),
      entry('a', { url: 'a.example', title: '' }),
    ])
    // While nobody knows who the user is, nothing is freed for good.
    await pullSharedInventory(context, null)
    // Now the user is known, so the same answer can be acted on in full.
    await pullSharedInventory(context, me)
    // The comparison includes the length of the list, so it also proves that theirs was removed
    // and that x, y and z were never stored. The local pin, group and icon of a survive, while its
    // title is taken from the entry, even an empty one.
    expect(await listBookmarks()).toMatchObject([
      { id: 'a', title: '', shared: 1, am_i_subscribed: 0, pinned: 1, group_id: 'g', favicon_url: 'icon' },
      { id: 'gone', shared: 0, shared_updated_at: null },
      { id: 'made', shared: 0 },
    ])
  })

  // Pulls the same entry with a given change time and returns the update time of its row.
  test('a mirrored bookmark counts as changed when its entry has changed, not at every opening', async () => {
    const pullAt = async (updated_at: string) => {
      shared.list.mockResolvedValue([{ ...entry('a', { url: 'a.example' }), updated_at }])
      await pullSharedInventory(context, me)
      return (await findBookmark('a'))?.updated_at
    }
    // A first pull takes over the time of the entry rather than the time of the pull.
    expect(await pullAt('2026-01-01T00:00:00Z')).toBe(Date.UTC(2026, 0, 1))
    await updateBookmark('a', { visit_count: 1 })
    // The visit has moved the local time forward, and a pull of the unchanged entry must not set
    // it back.
    expect(await pullAt('2026-01-01T00:00:00Z')).toBeGreaterThan(Date.UTC(2026, 0, 1))
    // A changed entry brings its own time with it, whatever the local one was.
    expect(await pullAt('2026-02-01T00:00:00Z')).toBe(Date.UTC(2026, 1, 1))
  })

  // The wording follows the action, the deletion flag and the previous title: a rename is only
  // told where that title differs from the new one. The remaining count comes from the single
  // subscriber of the entry. In the last case the user made the change, so there is no notice.
  test.each([
    [{ action: 'create' }, 'kim 가 "새 제목" 공유 등록'],
    [{ action: 'update', prev_value: { title: '옛 제목' } }, 'kim 가 "새 제목" 으로 제목 변경'],
    [{ action: 'update', prev_value: { title: '새 제목' } }, 'kim 가 "새 제목" 수정'],
    [{ action: 'unsubscribe' }, 'kim 가 본인 공유 해제 (1명 남음)'],
    [{ deleted: true }, 'kim 가 공유 북마크를 완전 해제'],
    [{ action: 'create', actor_user_tag: me }, undefined],
  ])('the change %j is told as %j', async (fields, notice) => {
    // The type stays empty, so the notice can't depend on it.
    const change = {
      ...entry('a', { url: 'a.example', title: '새 제목' }),
      type: '',
      plugin_id: 'bookmark',
      actor_user_tag: 'kim@firm.example',
    }
    await mergeSharedBookmarkChange(context, { ...change, ...fields }, me, async () => undefined)
    // The first argument of the first notice, or undefined where none was given.
    expect(vi.mocked(context.notify).mock.calls[0]?.[0]).toBe(notice)
  })

  // Either gap makes the told change incomplete, and then the inventory's current entry is what
  // counts.
  test.each(['value', 'updated_at'])('where a change is told without its %s, the entry is read anew', async (lacking) => {
    const told = { ...entry('a', { url: 'a.example', title: '옛 제목' }), [lacking]: undefined }
    const merge = () =>
      mergeSharedBookmarkChange(
        context,
        { ...told, type: '', plugin_id: 'bookmark', actor_user_tag: 'kim@firm.example' },
        me,
        async () => undefined,
      )
    const stored = { ...entry('a', { url: 'a.example', title: '새 제목' }), updated_at: 'v2' }
    // The first merge meets a failed read and the second an entry deleted in the meantime. Neither
    // may store the outdated title that came with the change.
    shared.get.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce({ ...stored, deleted_at: 'then' })
    await merge()
    await merge()
    expect(await listBookmarks()).toEqual([])
    shared.get.mockResolvedValue(stored)
    // Merging the same change twice ends in the same row.
    await merge()
    await merge()
    // Title and version both come from the entry that was read, not from the change, which was
    // told with the old title.
    expect(await findBookmark('a')).toMatchObject({ title: '새 제목', shared_updated_at: 'v2' })
    expect(context.notify).toHaveBeenLastCalledWith('kim 가 "새 제목" 수정', 'info')
  })

  // The three outcomes in turn: a known conflict, a lookup that fails, and the state of the row
  // after a successful push.
  test('a page is shared unless somebody else is known to share it', async () => {
    const local = await store('a.example')
    const existing = entry('theirs', { url: 'a.example' })
    shared.set.mockResolvedValue({ ...entry(local.id, {}), subscribers: [me] })
    // The entry has another id and a less complete spelling of the address, yet has to be
    // recognized as the same page.
    shared.list.mockResolvedValueOnce([existing])
    const onConflict = vi.fn()
    expect(await pushBookmarkIfNew(context, local, me, onConflict)).toEqual({ pushed: false })
    expect(onConflict).toHaveBeenCalledWith(existing)
    expect(shared.set).not.toHaveBeenCalled()
    // When the inventory can't be listed, no conflict is known, and the bookmark is shared all the
    // same.
    shared.list.mockRejectedValueOnce(new Error('HTTP 500'))
    expect(await pushBookmarkIfNew(context, local, me, vi.fn())).toEqual({ pushed: true })
    // Subscription and version are taken from the answer to the write, which names the user as a
    // subscriber and carries v1.
    expect(await findBookmark(local.id)).toMatchObject({ shared: 1, am_i_subscribed: 1, shared_updated_at: 'v1' })
  })

  // Starts with two rows for one page: the mirrored one of the colleague and the user's own.
  test('a refused override leaves both rows as they were; an accepted one leaves one, with my values', async () => {
    const existing = entry('theirs', { url: 'a.example', title: '동료의 제목' })
    shared.list.mockResolvedValue([existing])
    await pullSharedInventory(context, me)
    const local = await store('a.example', { title: '내 제목', tags: ['내것'], visit_count: 3 })
    const before = await listBookmarks()

    // The refusal must reach the caller, and local rows may only change once the inventory has
    // accepted the write.
    shared.set.mockRejectedValueOnce(new Error('HTTP 409'))
    await expect(overrideSharedBookmark(context, { local, existing }, me)).rejects.toThrow('409')
    expect(await listBookmarks()).toEqual(before)

    shared.set.mockResolvedValue({ ...existing, updated_at: 'v2', last_updated_by: me, subscribers: [me] })
    await overrideSharedBookmark(context, { local, existing }, me)
    // The last argument is the version on which the override is based, by which the inventory can
    // refuse it. The visit count is private and isn't sent.
    expect(shared.set).toHaveBeenLastCalledWith('bookmark', existing.key, { url: local.url, title: '내 제목', tags: ['내것'] }, 'v1')
    // The colleague's id remains, since the shared entry keeps its key, and the local row is gone.
    // The answer above still carries the old title, so the user's values must come from the local
    // row, as does the visit count.
    expect(await listBookmarks()).toMatchObject([
      { id: 'theirs', title: '내 제목', visit_count: 3, shared_updated_at: 'v2', am_i_subscribed: 1 },
    ])
  })
})

describe('groups', () => {
  // One bookmark for each folder, titled 0, 1 and 2: a top folder whose name contains a slash, a
  // folder B inside A, and A itself, listed after its child.
  const paths = [['A/B'], ['A', 'B'], ['A']]
  const file = {
    folders: paths.map((path) => ({ path })),
    bookmarks: paths.map((folder_path, n) => ({ url: `https://${n}.example`, title: `${n}`, group_id: null, tags: [], folder_path })),
  }

  // The group path of each bookmark in the order of the titles, and so of paths above. A bookmark
  // without a group gives undefined.
  async function places() {
    const byId = groupsById(await listBookmarkGroups())
    const bookmarks = (await listBookmarks()).sort((a, b) => a.title.localeCompare(b.title))
    return bookmarks.map(({ group_id }) => byId.get(group_id)).map((group) => group && bookmarkGroupPath(group, byId))
  }

  // Paths have to be compared name by name; joined with a slash, the first two would be the same.
  test('a folder named "A/B" is not folder B inside A, and a second import adds nothing', async () => {
    await importBookmarks(file)
    expect(await importBookmarks(file)).toEqual({ added: 0, duplicates: 3 })
    expect(await places()).toEqual(['A/B', 'A / B', 'A'])
    // A/B, A and B: A is needed by two of the paths but made only once.
    expect(await listBookmarkGroups()).toHaveLength(3)
  })

  test('a group counts its subtree; deleted, it frees its subgroups and its own bookmarks', async () => {
    await importBookmarks(file)
    const [parent] = buildGroupTree(await listBookmarkGroups(), bookmarkCounts(await listBookmarks()))
    // One bookmark in A itself and one in its subgroup B make two; the one in the separate group
    // A/B doesn't count.
    expect(parent).toMatchObject({ group: { name: 'A' }, totalCount: 2 })
    await deleteBookmarkGroup(parent?.group.id ?? '')
    // B has moved to the top with its bookmark still in it, and the bookmark that was in A itself
    // has no group left.
    expect(await places()).toEqual(['A/B', 'B', undefined])
  })

  test('the export escapes its texts, and writes a group without its parent at the top', async () => {
    const group = newBookmarkGroup({ name: 'R&D', parent_id: 'missing', sort_order: 0 })
    // Times are stored in milliseconds and exported in whole seconds, so 1999 becomes 1.
    const bookmark = await store('a.example', { title: '<b>', description: '"x"', tags: ['a', 'b'], group_id: group.id, created_at: 1999 })
    // The first seven lines are the fixed head of the file and are skipped. The group is written
    // at the top level although its parent is missing; otherwise its bookmarks would be lost from
    // the export.
    expect(writeNetscapeBookmarks([bookmark], [group]).split('\n').slice(7)).toEqual([
      '<DL><p>',
      '    <DT><H3>R&amp;D</H3>',
      '    <DL><p>',
      '        <DT><A HREF="https://a.example/" ADD_DATE="1" TAGS="a,b">&lt;b&gt;</A>',
      '        <DD>&quot;x&quot;',
      '    </DL><p>',
      '</DL><p>',
    ])
  })
})
