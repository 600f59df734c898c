/*
 * Checks the session's races: a change during a build, two drops at once, and a user change while
 * files are read. The store is shared by the whole module, so each test starts with a user change
 * and reads the outcome from the store.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { SourceImage } from '~/foundation/images-to-pdf/render-image'
import { announceUserChange } from '~/foundation/store/user-change'
import { createPdfSession, usePdfState } from './session'

vi.mock('~/foundation/images-to-pdf/images-to-pdf', () => ({
  // The page count mirrors the images given, so it tells which state of the list a document was
  // built from.
  imagesToPdf: async (images: SourceImage[]) => ({ bytes: new Uint8Array(), size: 0, skipped: [], pageCount: images.length }),
}))

const pictures = (count: number) => Array.from({ length: count }, (_, n) => new File(['x'], `${n}.png`, { type: 'image/png' }))

beforeEach(announceUserChange)

function open() {
  const notify = vi.fn()
  return { notify, session: createPdfSession(notify) }
}

test('a page removed during the build is neither held nor sent', async () => {
  const { session } = open()
  const removeFirst = () => session.change({ images: usePdfState.getState().inputs.images.slice(1) })
  await session.addFiles(pictures(3))
  // The build takes its inputs before its first await, so it starts with three pictures although
  // one is removed right after.
  const building = session.build()
  removeFirst()
  await building
  expect(usePdfState.getState().result).toBeUndefined()

  const waiting = session.document()
  removeFirst()
  // The first round builds two pages and is overtaken by the removal, so document() builds again
  // with the one picture left.
  expect((await waiting)?.pageCount).toBe(1)
  session.rename('보고서')
  expect(usePdfState.getState().result?.pageCount).toBe(1)
})

test('only pictures count, and two drops at once stay within the limit', async () => {
  const { notify, session } = open()
  await Promise.all([session.addFiles([...pictures(48), new File(['x'], 'a.txt', { type: 'text/plain' })]), session.addFiles(pictures(5))])
  await session.addFiles(pictures(1))
  expect(usePdfState.getState().inputs.images).toHaveLength(50)
  // Both drops see 50 free places before either is added. Of 48 + 5 pictures 50 fit, so 3 are left
  // out whichever is read first, and the later single one finds no room.
  expect(notify.mock.calls.map(([text]) => text)).toEqual(['3장은 개수 제한으로 제외됨', '이미지는 최대 50장까지 추가할 수 있습니다'])
})

test('pictures outlive the view until their document is saved, and never their user', async () => {
  const { session } = open()
  const held = () => usePdfState.getState().inputs.images.length
  await session.addFiles(pictures(2))
  session.leave()
  expect(held()).toBe(2)
  const pdf = await session.document()
  if (pdf) session.markDelivered(pdf)
  session.change({ layout: 'actual' })
  session.leave()
  // The new layout dropped the built document, so the delivered one no longer matches and the
  // pictures stay.
  expect(held()).toBe(2)
  const changed = await session.document()
  if (changed) session.markDelivered(changed)
  session.leave()
  expect(held()).toBe(0)

  const reading = session.addFiles(pictures(1))
  announceUserChange()
  // The file is read to the end, but for a user who is gone, so it is not added.
  await reading
  expect(held()).toBe(0)
})
