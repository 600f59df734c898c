/*
 * Runs the palette store against a database in memory. Each test begins with a fresh database, and
 * the user change is announced before it is put in place. The tests cover the limit on the
 * history, the order of colours after a deletion, and the removal of a palette with its colours.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import {
  addColorToPalette,
  addHistoryColor,
  createPalette,
  deletePalette,
  deletePaletteColor,
  listHistoryColors,
  listPaletteColors,
  listPalettes,
} from './store'

beforeEach(() => {
  announceUserChange()
  standInApi({ plugin: { storage: memoryDatabase() } })
})

// 201 picks are made, from #000000 to #0000c8 (200 in hexadecimal), so exactly the first one has
// to go.
test('the newest 200 picks are kept, the newest first', async () => {
  vi.useFakeTimers()
  for (let pick = 0; pick <= 200; pick++) {
    // Picks are ordered by time alone, so each one gets its own millisecond.
    vi.setSystemTime(1_000 + pick)
    await addHistoryColor(`#0000${pick.toString(16).padStart(2, '0').toUpperCase()}`, 'eyedropper')
  }
  vi.useRealTimers()
  const kept = await listHistoryColors(500)
  expect([kept.length, kept[0]?.hex, kept.at(-1)?.hex]).toEqual([200, '#0000c8', '#000001'])
  expect(await listHistoryColors()).toHaveLength(50)
})

test('a palette keeps its colours in order, and takes them along when it goes', async () => {
  const id = await createPalette('봄')
  for (const hex of ['#111111', '#222222', '#333333']) await addColorToPalette(id, hex)
  const [, second] = await listPaletteColors(id)
  // This leaves the positions 0 and 2, and the next colour gets 3. The gap doesn't disturb the
  // order.
  await deletePaletteColor(second?.id ?? 0)
  await addColorToPalette(id, '#444444')
  expect((await listPaletteColors(id)).map(({ hex }) => hex)).toEqual(['#111111', '#333333', '#444444'])
  expect(await listPalettes()).toEqual([{ id, name: '봄', count: 3 }])

  await deletePalette(id)
  // The colours are looked up by the old id, which shows that no rows stay behind.
  expect([await listPalettes(), await listPaletteColors(id)]).toEqual([[], []])
})
