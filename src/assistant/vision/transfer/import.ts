/*
 * Takes an export back in two steps: readJsonFile turns the file into a value and throws if it
 * cannot, then importVisionData checks that value and writes it record by record. Projects are
 * written before items. A record that fails its check or its write adds a line to the shared error
 * list, and the rest go on. A wrong envelope, or a failure to list what is already stored, refuses
 * the whole with zero counts.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { type Fields, fieldsOf, textOf, timeTextOf } from '~/platform/bridge/json-fields'
import { givenPriority, givenProgress, givenStatus } from '../data/given-values'
import { listVisionItems } from '../data/items'
import { listVisionProjects } from '../data/projects'
import { inTurn, writeItem, writeProject } from '../data/rows'

interface Count {
  added: number
  updated: number
}

export interface ImportReport {
  projects: Count
  items: Count
  /** Why records, or the whole file, were left out. */
  errors: string[]
}

/** The value as JSON. */
export async function readJsonFile(file: File): Promise<unknown> {
  const text = await file.text().catch(() => {
    throw new Error('파일 읽기 실패')
  })
  try {
    return JSON.parse(text)
  } catch (failure) {
    throw new Error(`JSON parse failed: ${errorMessage(failure)}`)
  }
}

const isGiven = (value: unknown) => value !== undefined && value !== null

function checkTimes(record: Fields, names: string[]): void {
  // Missing and null times pass. The first name whose value timeTextOf cannot read is reported:
  // completed_at 'soon' gives 'completed_at is not a time: "soon"'.
  const unreadable = names.find((name) => isGiven(record[name]) && !timeTextOf(record[name]))
  if (unreadable) throw new Error(`${unreadable} is not a time: ${JSON.stringify(record[unreadable])}`)
}

function checkProject(project: Fields): Fields {
  checkTimes(project, ['created_at', 'updated_at'])
  return project
}

/** A field that is missing is left to the database, which knows whether it may be. */
function checkItem(item: Fields): Fields {
  checkTimes(item, ['created_at', 'updated_at', 'completed_at'])
  // Each list may be absent, but a value that is there has to be an array. The time of every entry
  // is checked too, though an entry may lack one.
  for (const name of ['dependencies', 'decisions', 'updates', 'pr_links']) {
    const list = item[name]
    if (!isGiven(list)) continue
    if (!Array.isArray(list)) throw new Error(`${name} is not a list`)
    for (const entry of list) checkTimes(fieldsOf(entry), ['at'])
  }
  // Called only for the error they throw; what they return is dropped.
  if (isGiven(item.status)) givenStatus(item.status)
  if (isGiven(item.priority)) givenPriority(item.priority)
  // Progress is the one field that is rewritten: 5000 becomes 100, while 'half' throws. The spread
  // leaves the record that was read unchanged.
  return isGiven(item.progress) ? { ...item, progress: givenProgress(item.progress) } : item
}

interface Table {
  /** How the errors name a record. */
  name: 'project' | 'item'
  /**
   * The ids stored before the import. The set does not grow with the writes, so a new id that
   * comes twice in a file counts twice as added.
   */
  present: ReadonlySet<string>
  write(record: Fields): Promise<void>
}

async function importRecords({ name, present, write }: Table, records: unknown[], errors: string[]): Promise<Count> {
  const count = { added: 0, updated: 0 }
  // A record that is no object ends up without an id: a bare 5 is reported as 'item ?: id is
  // missing'.
  for (const record of records.map(fieldsOf)) {
    const id = textOf(record.id)
    try {
      // The database would take a record without an id, and never find it again.
      if (!id) throw new Error('id is missing')
      // Counted only once the write has resolved, so a refused record raises neither number.
      await write(record)
      count[present.has(id) ? 'updated' : 'added']++
    } catch (failure) {
      errors.push(`${name} ${id ?? '?'}: ${errorMessage(failure)}`)
    }
  }
  return count
}

const refused = (error: string): ImportReport => ({
  projects: { added: 0, updated: 0 },
  items: { added: 0, updated: 0 },
  errors: [error],
})

const idsOf = (records: { id: string }[]) => new Set(records.map(({ id }) => id))

/** Takes what the export has written. A record replaces the one with its id, less the time of its creation. It never fails. */
export async function importVisionData(ctx: PluginContext, data: unknown): Promise<ImportReport> {
  if (typeof data !== 'object' || data === null) return refused('JSON 형식이 아닙니다.')
  // A list that is left out counts as empty, so a file may hold items alone.
  const { version, projects = [], items = [] } = fieldsOf(data)
  // An array gets as far as this, since its typeof is 'object' too, and is refused for want of a
  // version.
  if (version !== 1) return refused(`지원하지 않는 버전: ${version}`)
  if (!Array.isArray(projects) || !Array.isArray(items)) return refused('JSON 형식이 아닙니다.')

  const errors: string[] = []
  try {
    const projectTable: Table = {
      name: 'project',
      present: idsOf(await listVisionProjects(ctx)),
      // The check runs before writeProject is called, so a project that fails it is not written at
      // all.
      write: (project) => inTurn(() => writeProject(ctx, checkProject(project))),
    }
    const itemTable: Table = {
      name: 'item',
      present: idsOf(await listVisionItems(ctx)),
      write: (item) => inTurn(() => writeItem(ctx, checkItem(item))),
    }
    // The order of the fields matters: every project has been tried before the first item, and
    // both calls fill the same errors array.
    return {
      projects: await importRecords(projectTable, projects, errors),
      items: await importRecords(itemTable, items, errors),
      errors,
    }
  } catch (failure) {
    // A failed listing ends here, and both listings come before the first write.
    return refused(errorMessage(failure))
  }
}
