/*
 * Checks how paired printers are stored, merged and listed, and how their print jobs follow them.
 * The tests share one in-memory database, so each database test begins with `store`, which empties
 * both tables and gives each printer one job. The owners of those jobs then show which row took
 * over from which. Learning from a device name needs no database and is tested on plain records.
 */
import { expect, test } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { labelDatabase } from '../../labels/store/label-database'
import { listPrintJobs, mostListedJobs, printedScene } from '../history/print-jobs'
import { learnFromName, listPrinters, type PrinterRecord, savePairedPrinter } from './printers'

/**
 * With no `last_used_at` of its own a row counts as last used at `paired_at`, here 100, and that
 * decides which of two doubles is kept.
 */
const printer = (id: string, name: string, more: Partial<PrinterRecord> = {}): PrinterRecord => ({
  id,
  name,
  label_width_mm: 40,
  label_height_mm: 14,
  default_density: 3,
  default_type: 1,
  paired_at: 100,
  ...more,
})

const storage = memoryDatabase()

async function store(...printers: PrinterRecord[]): Promise<void> {
  standInApi({ plugin: { storage } })
  // Rows outlast a test, as `storage` is made once for the module.
  for (const table of ['printers', 'print_jobs']) await labelDatabase.run(`DELETE FROM ${table}`)
  for (const one of printers) {
    await labelDatabase.insert('printers', one)
    const job = { scene_json: '{}', width_mm: 1, height_mm: 1, density: 1, quantity: 1, dither_algo: '', status: 'done', started_at: 1 }
    await labelDatabase.insert('print_jobs', { ...job, printer_id: one.id })
  }
}

const jobOwners = async () => (await listPrintJobs()).map(({ printer_id }) => printer_id).toSorted()

// In the last case `b` wins without ever having been used: its `paired_at` of 100 is later than
// the `last_used_at` of 5 of `a`. In the case before, `c` has no serial number to set it apart, so
// it joins `a`, the most recently used at 900.
test.each([
  [
    'an earlier pairing of the same printer goes, and leaves its jobs',
    [printer('old', 'D110-A'), printer('new', 'D110-A', { last_used_at: 500 }), printer('other', 'B21-C')],
    ['new', 'new', 'other'],
  ],
  [
    'two printers called after their model stay, when their serial numbers tell them apart',
    [printer('a', 'B1', { model: 'B1', serial: '1' }), printer('b', 'B1', { model: 'B1', serial: '2' })],
    ['a', 'b'],
  ],
  [
    'also without a model, but not without a serial number',
    [
      printer('a', 'Niimbot Printer', { serial: '1', last_used_at: 900 }),
      printer('b', 'Niimbot Printer', { serial: '2', last_used_at: 800 }),
      printer('c', 'Niimbot Printer'),
    ],
    ['a', 'a', 'b'],
  ],
  [
    'a name of its own tells more than a serial number',
    [printer('a', 'D110-A', { model: 'D110', serial: '1', last_used_at: 5 }), printer('b', 'D110-A', { model: 'D110', serial: '2' })],
    ['b', 'b'],
  ],
])('%s', async (_, printers, owners) => {
  await store(...printers)
  // Listing is what merges the doubles, so it has to come before the owners are read.
  const left = await listPrinters()
  expect(await jobOwners()).toEqual(owners)
  expect(left.map(({ id }) => id).toSorted()).toEqual([...new Set(owners)])
})

test('pairing again keeps the label size, fills in what is new, and takes over from an old id', async () => {
  await store(printer('same', 'D110-A', { label_width_mm: 30, firmware: '1.0' }), printer('old', 'B21-C'))
  // The id exists, so the offered density of 5 and width of 40 are dropped, and the missing
  // firmware does not wipe out "1.0".
  await savePairedPrinter(printer('same', 'D110-A', { model: 'D110', default_density: 5 }))
  // The row being saved wins whatever the dates: 50 is earlier than the 100 of `old`, yet `old`
  // goes.
  await savePairedPrinter(printer('new', 'B21-C', { model: 'B21', paired_at: 50 }))
  expect(await listPrinters()).toMatchObject([
    { id: 'same', label_width_mm: 30, firmware: '1.0', model: 'D110', default_density: 3 },
    { id: 'new', model: 'B21' },
  ])
  expect(await jobOwners()).toEqual(['new', 'same'])
})

test.each([
  [
    'a row without a size of its own gets the usual one',
    'B21-9',
    printer('a', 'B21-9', { label_width_mm: 12, label_height_mm: 40 }),
    { model: 'B21', label_width_mm: 50, label_height_mm: 30 },
  ],
  ['a chosen size stays', 'B21-9', printer('a', 'B21-9', { model: 'B1' }), { model: 'B21' }],
  ['a name that says nothing changes nothing', 'Printer', undefined, {}],
])('%s', (_, name, stored, change) => {
  expect(learnFromName(name, stored)).toEqual(change)
})

test('a label’s own prints are found behind however many of others', async () => {
  await store()
  const job = { scene_json: '{"own":1}', width_mm: 1, height_mm: 1, density: 1, quantity: 1, dither_algo: '', status: 'done' }
  const { lastInsertRowid: id = 0 } = await labelDatabase.insert('print_jobs', { ...job, template_id: 1, started_at: 1 })
  // These 500 newer jobs fill the whole limit, so the older one turns up only if the template is
  // filtered before the list is cut.
  for (let place = 0; place < mostListedJobs; place += 1)
    await labelDatabase.insert('print_jobs', { ...job, template_id: 2, started_at: 2 })
  expect((await listPrintJobs(1)).map((own) => own.id)).toEqual([id])
  expect(await printedScene(id)).toBe('{"own":1}')
})
