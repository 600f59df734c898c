/*
 * Runs the operations on items and projects against the SQL storage of a test context that is made
 * anew before each test, so no test sees the rows of another. Items go in through `saveVisionItem`
 * and are read back through the public getters, which puts the conversion from rows under test as
 * well. The cases cover the rules for progress, changes made at the same time, the differing
 * counts of the bulk operations, the sort orders and the upgrade of an old table.
 */
import { beforeEach, expect, test } from 'vitest'
import { sampleItem } from '../testing/sample-item'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import {
  addVisionDecision,
  bulkDeleteVisionItems,
  bulkSetVisionStatus,
  getVisionItem,
  listVisionItems,
  moveVisionItems,
  reorderVisionItems,
  saveVisionItem,
  setVisionPriority,
  setVisionStatus,
  updateVisionProgress,
} from './items'
import { deleteVisionProject, listVisionProjects, saveVisionProject } from './projects'
import type { VisionItem } from './records'
import { ensureVisionSchema } from './schema'

const created = '2026-01-05T09:00:00.000Z'

let context: VisionTestContext['context']
let markers: VisionTestContext['markers']
beforeEach(async () => {
  ;({ context, markers } = await visionContext())
})
const add = (...items: Partial<VisionItem>[]) => Promise.all(items.map((item) => saveVisionItem(context, sampleItem(item))))
const ids = async (filter = {}) => (await listVisionItems(context, filter)).map(({ id }) => id)

// 150 is clamped to 100 and completes the item, -5 becomes 0 and leaves it waiting, and 42.6 is
// rounded to 43 and starts it. A blocked or done item keeps its status below 100.
test.each([
  { given: 150, status: 'todo', gives: { progress: 100, status: 'done' }, completed: true },
  { given: -5, status: 'todo', gives: { progress: 0, status: 'todo' } },
  { given: 42.6, status: 'todo', gives: { progress: 43, status: 'in_progress' } },
  { given: 30, status: 'blocked', gives: { progress: 30, status: 'blocked' } },
  { given: 50, status: 'done', gives: { progress: 50, status: 'done' } },
] as const)('progress $given on an item that is $status', async ({ given, status, gives, ...more }) => {
  // The done item starts with a completion time, so that its row can show the time being dropped
  // at 50.
  await add({ status, completed_at: status === 'done' ? created : undefined })
  await updateVisionProgress(context, 'M-1', given, 'me')
  const item = await getVisionItem(context, 'M-1')
  // The trail names the value after rounding and clamping, not the one given. `toMatchObject`
  // compares the length of arrays, so there must be exactly one entry.
  expect(item).toMatchObject({ ...gives, updates: [{ by: 'me', delta: `progress 0 → ${gives.progress}`, progress: gives.progress }] })
  // Only the first row has the key `completed`; its presence is what counts, not its value.
  expect(item?.completed_at !== undefined).toBe('completed' in more)
})

test('a pull request is linked once and named by each report; the first completion counts', async () => {
  await add({})
  await updateVisionProgress(context, 'M-1', 100, 'agent', '배포 준비', '#341')
  const first = await getVisionItem(context, 'M-1')
  // Without a note the trail falls back to the two values, here "progress 100 → 100".
  await updateVisionProgress(context, 'M-1', 100, 'agent', undefined, '#341')
  const item = await getVisionItem(context, 'M-1')
  expect(item).toMatchObject({ pr_links: ['#341'], completed_at: first?.completed_at })
  expect(item?.updates).toMatchObject([
    { delta: '배포 준비', pr: '#341' },
    { delta: 'progress 100 → 100', pr: '#341' },
  ])
})

// Each change of an item reads it, alters the copy and writes it back. Unless they took turns, a
// later write would bring back fields from a copy read too early.
test('changes made at once by the user and the agents all stay', async () => {
  await add({}, { id: 'M-2' })
  await Promise.all([
    updateVisionProgress(context, 'M-1', 40, 'file-agent'),
    addVisionDecision(context, 'M-1', 'me', '색인은 밤에 만든다'),
    setVisionPriority(context, 'M-1', 'immediate', 'file-agent'),
    moveVisionItems(context, ['M-1', 'M-2'], 'p-other'),
    bulkSetVisionStatus(context, ['M-1', 'M-2'], 'blocked', 'me'),
    reorderVisionItems(context, ['M-2', 'M-1']),
    updateVisionProgress(context, 'M-1', 60, 'agent'),
  ])
  // The first progress makes the item in_progress, the bulk change blocks it, and the 60 leaves it
  // blocked. M-1 stands second in the new order, hence 1. The decision, the move and the
  // reordering add no entry to the trail, so four remain, in the order of the calls.
  expect(await getVisionItem(context, 'M-1')).toMatchObject({
    project_id: 'p-other',
    priority: 'immediate',
    status: 'blocked',
    progress: 60,
    sort_order: 1,
    decisions: [{ by: 'me', text: '색인은 밤에 만든다' }],
    updates: [
      { delta: 'progress 0 → 40' },
      { delta: '우선순위 quarter → immediate' },
      { delta: 'bulk → blocked' },
      { delta: 'progress 40 → 60' },
    ],
  })
})

test('a change that fails does not hold up the next', async () => {
  await add({})
  // `Object.assign` gets the missing title past the type check, so that the database itself
  // refuses the row.
  await expect(saveVisionItem(context, Object.assign(sampleItem({ id: 'M-2' }), { title: undefined }))).rejects.toThrow('NOT NULL')
  expect(await setVisionStatus(context, 'M-1', 'done', 'me')).toMatchObject({ status: 'done', progress: 100 })
  expect(await setVisionStatus(context, 'M-9', 'done', 'me')).toBeNull()
})

test('bulk changes count what they changed', async () => {
  await add({}, { id: 'M-2', project_id: 'p-other' })
  // M-2 is in that project already and M-9 does not exist, so only M-1 counts.
  expect(await moveVisionItems(context, ['M-1', 'M-2', 'M-9'], 'p-other')).toBe(1)
  // Counts the items found, which leaves out M-9.
  expect(await bulkSetVisionStatus(context, ['M-1', 'M-2', 'M-9'], 'done', 'me')).toBe(2)
  // Counts the ids given, so M-9 is included here although there was nothing to delete.
  expect(await bulkDeleteVisionItems(context, ['M-1', 'M-9'])).toBe(2)
  expect(await ids()).toEqual(['M-2'])
})

test('items come by the text of their priority, then in the manual order, then by age', async () => {
  await add(
    { id: 'q', priority: 'quarter' },
    { id: 'late', priority: 'immediate', created_at: '2026-02-01T00:00:00.000Z' },
    { id: 'early', priority: 'immediate' },
    { id: 'last', priority: 'immediate', created_at: '2025-01-01T00:00:00.000Z', sort_order: 2 },
    { id: 'h', priority: 'half', project_id: 'p-other' },
  )
  // As texts, "half" comes before "immediate" and "immediate" before "quarter". The item "last" is
  // the oldest of its priority, yet its manual place 2 puts it behind the others.
  expect(await ids()).toEqual(['h', 'early', 'late', 'last', 'q'])
  // An empty status sets no condition, whereas the project and the priority do.
  expect(await ids({ project_id: 'p-parlora', priority: 'immediate', status: '' })).toEqual(['early', 'late', 'last'])
})

test('a project is changed under its id, keeps its creation time and takes its items with it', async () => {
  const project = { id: 'p-a', name: 'A', color: 'sky', archived: false, created_at: created, updated_at: created }
  await saveVisionProject(context, project)
  await saveVisionProject(context, { ...project, id: 'p-b', name: 'B', archived: true, created_at: '2025-01-01T00:00:00.000Z' })
  // Saved under an id that exists: the description is taken over, but the creation time of 2030 is
  // not.
  await saveVisionProject(context, { ...project, description: '설명', created_at: '2030-01-01T00:00:00.000Z' })
  // p-b was created earlier but is archived, and the active projects come first.
  expect(await listVisionProjects(context)).toMatchObject([
    { ...project, description: '설명' },
    { id: 'p-b', archived: true },
  ])

  await add({ project_id: 'p-a' }, { id: 'M-2', project_id: 'p-b' })
  // Takes M-1 along, since that item belongs to p-a.
  await deleteVisionProject(context, 'p-a')
  expect(await listVisionProjects(context)).toHaveLength(1)
  expect(await ids()).toEqual(['M-2'])
})

test('a database from before the projects is brought up to date, and a broken list costs only itself', async () => {
  const { sql } = context.storage
  await sql.exec('DROP TABLE vision_items')
  // The old form of the table, without `project_id` and `sort_order`.
  await sql.exec(`CREATE TABLE vision_items (id TEXT PRIMARY KEY, source TEXT, title TEXT, description TEXT, category TEXT, priority TEXT,
    status TEXT, progress INTEGER, effort TEXT, dependencies TEXT, decisions TEXT, updates TEXT, pr_links TEXT, assigned_to TEXT,
    created_at TEXT, updated_at TEXT, completed_at TEXT)`)
  // `decisions` holds broken JSON on purpose, next to a sound `pr_links`; the columns not named
  // here stay null.
  await sql.run('INSERT INTO vision_items (id, title, decisions, pr_links) VALUES (?, ?, ?, ?)', ['old', '옛 항목', '{broken', '["#1"]'])
  // The context came with its tables ready, so the markers are emptied before the schema is
  // ensured a second time.
  markers.clear()
  await ensureVisionSchema(context)
  // The broken list reads as empty while the links beside it survive, and the fields that the old
  // table lacked get their defaults.
  expect(await getVisionItem(context, 'old')).toMatchObject({ project_id: 'p-parlora', sort_order: 0, decisions: [], pr_links: ['#1'] })
  expect(context.log.error).not.toHaveBeenCalled()
})
