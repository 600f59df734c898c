/*
 * Runs export, import and Markdown against a context that is set up anew before each test. Records
 * are sent out and back, into the same context and into a second one, and then damaged files and
 * records are fed in. Those tests look at both the report and what is stored afterwards, since a
 * refusal must not leave changes behind. The Markdown is also parsed with marked, so that its
 * structure is tested and not just its text.
 */
import { marked } from 'marked'
import { beforeEach, expect, test } from 'vitest'
import { getVisionItem, listVisionItems, saveVisionItem } from '../data/items'
import { listVisionProjects, saveVisionProject } from '../data/projects'
import { sampleItem } from '../testing/sample-item'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import { buildVisionExport } from './export'
import { importVisionData, readJsonFile } from './import'
import { visionToMarkdown } from './markdown'

/**
 * At noon UTC it is the 12th in time zones up to eleven hours away on either side.
 */
const at = '2026-03-12T12:00:00.000Z'
const project = { id: 'p-parlora', name: '상용화', color: 'indigo', archived: false, created_at: at, updated_at: at }
/**
 * Five entries are two more than the Markdown lists, and the last has a line break that must
 * become a space.
 */
const decisions = ['하나', '둘', '셋', '넷', '여러\n줄'].map((text) => ({ at, by: 'me', text }))
/**
 * Fills the lists and the optional fields, so that a loss on the way out or back would show in the
 * comparison. The description has an empty line and stray spaces for the joining into one line.
 */
const rich = sampleItem({
  priority: 'immediate',
  status: 'done',
  progress: 100,
  effort: '1주',
  description: '첫 줄\n\n  둘째 줄 ',
  dependencies: ['M-2'],
  decisions,
  updates: [{ at, by: 'agent', delta: 'progress 0 → 100', progress: 100, pr: '#341' }],
  pr_links: ['#341'],
  sort_order: 3,
  completed_at: at,
})

let context: VisionTestContext['context']
beforeEach(async () => {
  ;({ context } = await visionContext())
})

test('what one installation exports is the same on another', async () => {
  await saveVisionProject(context, project)
  await saveVisionProject(context, { ...project, id: 'p-old', archived: true, description: '끝', publish_channel: 'dev' })
  for (const item of [rich, sampleItem({ id: 'M-2', sort_order: 0 })]) await saveVisionItem(context, item)
  // Projects and items are taken out to be compared later; the rest is the version and the time of
  // the export.
  const { projects, items, ...file } = await buildVisionExport(context)
  // Passing through real JSON text matters: JSON.stringify drops undefined fields, as it does in a
  // saved file.
  const read = await readJsonFile(new File([JSON.stringify({ ...file, projects, items })], 'export.json'))
  // The ids are already there, so both projects and both items count as updated and none as added.
  expect(await importVisionData(context, read)).toMatchObject({ projects: { added: 0, updated: 2 }, items: { updated: 2 }, errors: [] })

  // The second context has none of these records, so the same file counts as added. The lists must
  // then be equal in their order too.
  const other = await visionContext()
  expect(await importVisionData(other.context, read)).toMatchObject({ projects: { added: 2 }, items: { added: 2 }, errors: [] })
  expect(await listVisionProjects(other.context)).toEqual(projects)
  expect(await listVisionItems(other.context)).toEqual(items)
})

// The array passes as an object and fails on its version, and '1' fails because the comparison is
// strict. The last row puts a good project beside items of the wrong kind: the project must not be
// written either.
test.each([
  [null, 'JSON 형식이 아닙니다.'],
  [[], '지원하지 않는 버전: undefined'],
  [{ version: '1' }, '지원하지 않는 버전: 1'],
  [{ version: 1, projects: [project], items: {} }, 'JSON 형식이 아닙니다.'],
])('%j is refused whole', async (data, error) => {
  expect(await importVisionData(context, data)).toMatchObject({ projects: { added: 0 }, errors: [error] })
  expect(await listVisionProjects(context)).toEqual([])
})

// Each row spoils one field of an item that is already stored. The undefined updates pass the
// checks in the import and are turned down by the database. An empty id and a null one are both
// reported as '?'.
test.each([
  [{ status: 'finished' }, 'item M-1: status must be one of'],
  [{ priority: 'urgent' }, 'item M-1: priority must be one of'],
  [{ progress: 'half' }, 'item M-1: progress must be a number'],
  [{ completed_at: 'soon' }, 'item M-1: completed_at is not a time'],
  [{ updates: [{ at: 'soon' }] }, 'item M-1: at is not a time'],
  [{ decisions: {} }, 'item M-1: decisions is not a list'],
  [{ updates: undefined }, 'item M-1: NOT NULL constraint failed: vision_items.updates'],
  [{ id: '' }, 'item ?: '],
  [{ id: null }, 'item ?: '],
])('a record with %j is left out, its item stays, and the others go on', async (fields, error) => {
  await saveVisionItem(context, rich)
  // The spoilt record and the bare 5 come before the good one, so M-2 is added only if the import
  // goes on after two failures.
  const report = await importVisionData(context, { version: 1, items: [{ ...rich, ...fields }, 5, sampleItem({ id: 'M-2' })] })
  expect(report).toMatchObject({ items: { added: 1, updated: 0 }, errors: [expect.stringContaining(error), 'item ?: id is missing'] })
  // Equal in every field to what was saved before, so the refused record has changed nothing.
  expect(await getVisionItem(context, 'M-1')).toEqual(rich)
  expect(await listVisionItems(context)).toHaveLength(2)
})

test('progress that no bar can show is taken as the nearest', async () => {
  await importVisionData(context, { version: 1, items: [sampleItem({ progress: 5000 })] })
  expect(await getVisionItem(context, 'M-1')).toMatchObject({ progress: 100 })
})

test('a file that is no JSON is refused before the import', async () => {
  await expect(readJsonFile(new File(['{'], 'export.json'))).rejects.toThrow(/^JSON parse failed: /)
})

test('the Markdown has a heading for each project and priority, and a ticked box for what is done', () => {
  const archived = { ...project, id: 'p-old', name: '지난 일', archived: true }
  const items = [rich, sampleItem({ id: 'M-2', status: 'blocked', progress: 30 }), sampleItem({ id: 'M-3', project_id: 'p-old' })]
  // The project 'empty' has no items: it is missing from the headings below but counted among the
  // three projects.
  const text = visionToMarkdown({ version: 1, exported_at: at, projects: [project, { ...project, id: 'empty' }, archived], items })
  const blocks = marked.lexer(text)
  const headings = blocks.flatMap((block) => (block.type === 'heading' ? `${block.depth} ${block.text}` : []))
  expect(headings).toEqual([
    '1 Vision Export — 2026-03-12',
    '2 상용화',
    '3 🔴 즉시 (한 달)',
    '3 🟠 다음 분기 (3개월)',
    '2 📁 지난 일',
    '3 🟠 다음 분기 (3개월)',
  ])
  // Only the lists at the top level are gathered. Details and decisions are nested inside their
  // items and add no tasks of their own.
  const tasks = blocks.flatMap((block) => (block.type === 'list' ? block.items : []))
  expect(tasks.map(({ task, checked }) => [task, checked])).toEqual([
    [true, true],
    [true, false],
    [true, false],
  ])
  expect(text).toContain('프로젝트 3개 · 항목 3개')
  expect(text).toContain(
    [
      '- [x] **[M-1]** 검색 속도 — ✅ 완료 · 100% · 1주',
      '  - 첫 줄 둘째 줄',
      '  - 의존: M-2',
      '  - 결정 5건',
      '    - 셋 _(2026. 3. 12. · me)_',
      '    - 넷 _(2026. 3. 12. · me)_',
      '    - 여러 줄 _(2026. 3. 12. · me)_',
    ].join('\n'),
  )
})
