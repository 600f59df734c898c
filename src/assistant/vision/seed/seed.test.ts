/*
 * Runs the seeding against a test context and reads the outcome back through the data functions.
 * Most cases seed twice: the first run sets up the roadmap, then the test changes items, projects
 * or markers, and the second run shows what a later start restores and what it leaves alone.
 */
import { beforeEach, expect, test } from 'vitest'
import { deleteVisionItem, getVisionItem, listVisionItems, updateVisionProgress } from '../data/items'
import { deleteVisionProject, listVisionProjects, saveVisionProject } from '../data/projects'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import { seedVisionData } from './seed'

let context: VisionTestContext['context']
let markers: VisionTestContext['markers']
beforeEach(async () => {
  ;({ context, markers } = await visionContext())
})
const countOf = async (project_id: string, status: string) => (await listVisionItems(context, { project_id, status })).length

test('a new roadmap begins with thirty open items and thirty-one that are done', async () => {
  await seedVisionData(context)
  expect(await listVisionProjects(context)).toMatchObject([{ id: 'p-parlora' }, { id: 'p-session1' }])
  // 30 open roadmap items and 31 finished session items make up the total of 61 below.
  expect([await countOf('p-parlora', 'todo'), await countOf('p-session1', 'done')]).toEqual([30, 31])
  expect(await listVisionItems(context)).toHaveLength(61)
  expect(await listVisionItems(context, { priority: 'someday' })).toEqual([])
})

test('items keep their progress when the markers are lost, and only missing ones come back', async () => {
  await seedVisionData(context)
  await updateVisionProgress(context, 'CR-1', 40, 'me')
  await deleteVisionItem(context, 'CR-2')
  await updateVisionProgress(context, 'S-1', 90, 'me', '다시 열림')
  // Without markers both item imports run again in full, so the edited progress survives just
  // because existing items are skipped.
  markers.clear()
  context.log.info.mockClear()
  await seedVisionData(context)
  expect(await getVisionItem(context, 'CR-1')).toMatchObject({ progress: 40, updates: [{ by: 'me' }] })
  expect(await getVisionItem(context, 'CR-2')).toMatchObject({ progress: 0 })
  expect(await getVisionItem(context, 'S-1')).toMatchObject({ progress: 90 })
  // The deleted CR-2 is the one item added again. No line reports a created default project,
  // because that project was never removed.
  expect(context.log.info.mock.calls.flat()).toEqual(['vision: seeded 1 items', 'vision: session 1 import — 0 items, project p-session1'])
})

test('a deleted default project returns empty, a renamed one keeps its name', async () => {
  await seedVisionData(context)
  await deleteVisionProject(context, 'p-parlora')
  await deleteVisionProject(context, 'p-session1')
  await seedVisionData(context)
  const [project, ...others] = await listVisionProjects(context)
  // The default project is checked at each seeding and so comes back, but the markers keep its
  // items and the session project from returning.
  expect([project?.id, others, await listVisionItems(context)]).toEqual(['p-parlora', [], []])
  if (project) await saveVisionProject(context, { ...project, name: '우리 로드맵' })
  await seedVisionData(context)
  expect(await listVisionProjects(context)).toMatchObject([{ name: '우리 로드맵' }])
})

test('items from before the projects move into the default one, once', async () => {
  await seedVisionData(context)
  const orphan = () => context.storage.sql.run("UPDATE vision_items SET project_id = '' WHERE id = 'CR-1'")
  const stored = async () => (await context.storage.sql.query("SELECT project_id FROM vision_items WHERE id = 'CR-1'"))[0]?.project_id
  await orphan()
  // The first run took the roadmap branch, which leaves the backfill marker unset, so this second
  // run is the one that adopts the orphan.
  await seedVisionData(context)
  expect(await stored()).toBe('p-parlora')
  // The backfill marker is set by now, so an item orphaned again stays as it is.
  await orphan()
  await seedVisionData(context)
  expect(await stored()).toBe('')
})
