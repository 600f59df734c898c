import { beforeEach, expect, it, test, vi } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { fileNameOf, keepAnnotated, keepCapture, loadGallery, removeCapture } from './captures'

const deleteFile = vi.fn(async () => Promise.reject(new Error('gone')))
let saved = 0

beforeEach(() => {
  announceUserChange()
  saved = 0
  standInApi({
    plugin: { storage: memoryDatabase() },
    capture: {
      save: async () => ({ filePath: `C:\\shots\\${++saved}.png`, thumbPath: `C:\\thumbs\\${saved}.png` }),
      readFile: async (path: string) => (path.endsWith('\\2.png') ? null : { pngBase64: path }),
      deleteFile,
    },
  })
})

const image = { pngBase64: 'x', width: 200, height: 100 }

it.each([
  ['/home/jiwoo/1.png', '1.png'],
  ['C:\\Users\\jiwoo\\2.png', '2.png'],
  ['', 'screenshot.png'],
])('the file "%s" is shared as "%s"', (path, name) => expect(fileNameOf(path)).toBe(name))

test('the gallery reads small pictures only, and holds the newest hundred', async () => {
  vi.useFakeTimers()
  for (let count = 0; count <= 100; count++) {
    vi.setSystemTime(1_000 + count)
    await keepCapture(image, { mode: 'region', source_label: '200×100' })
  }
  vi.useRealTimers()
  const gallery = await loadGallery()
  expect([gallery.length, gallery[0]?.record.file_path]).toEqual([100, 'C:\\shots\\101.png'])
  expect(gallery[0]?.thumbnail).toBe('data:image/png;base64,C:\\thumbs\\101.png')
  expect(gallery.at(-1)).toMatchObject({ thumbnail: '', record: { file_path: 'C:\\shots\\2.png' } })
})

test('an annotated capture is one of its own; deleting works although the file is gone', async () => {
  const original = await keepCapture(image, { mode: 'window', source_label: null })
  const annotated = await keepAnnotated(original, 'y')
  expect(annotated.record).toMatchObject({ source_label: 'window · 어노테이트', width: 200, mode: 'window' })
  await removeCapture(original.record)
  expect(deleteFile).toHaveBeenCalledTimes(2)
  expect((await loadGallery()).map(({ record }) => record.id)).toEqual([annotated.record.id])
})
