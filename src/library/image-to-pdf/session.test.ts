import { expect, test, vi } from 'vitest'
import type { SourceImage } from '~/foundation/images-to-pdf/render-image'
import { createPdfSession, emptyPdfState } from './session'

vi.mock('~/foundation/images-to-pdf/images-to-pdf', () => ({
  imagesToPdf: async (images: SourceImage[]) => ({ bytes: new Uint8Array(), size: 0, skipped: [], pageCount: images.length }),
}))

const pictures = (count: number) => Array.from({ length: count }, (_, n) => new File(['x'], `${n}.png`, { type: 'image/png' }))

function open() {
  const seen = { state: emptyPdfState, notify: vi.fn() }
  return { seen, session: createPdfSession(seen.notify, (state) => Object.assign(seen, { state })) }
}

test('a page removed during the build is neither held nor sent', async () => {
  const { seen, session } = open()
  const removeFirst = () => session.change({ images: seen.state.inputs.images.slice(1) })
  await session.addFiles(pictures(3))
  const building = session.build()
  removeFirst()
  await building
  expect(seen.state.result).toBeUndefined()

  const waiting = session.document()
  removeFirst()
  expect((await waiting)?.pageCount).toBe(1)
  session.rename('보고서')
  expect(seen.state.result?.pageCount).toBe(1)
})

test('only pictures count, and two drops at once stay within the limit', async () => {
  const { seen, session } = open()
  await Promise.all([session.addFiles([...pictures(48), new File(['x'], 'a.txt', { type: 'text/plain' })]), session.addFiles(pictures(5))])
  await session.addFiles(pictures(1))
  expect(seen.state.inputs.images).toHaveLength(50)
  expect(seen.notify.mock.calls.map(([text]) => text)).toEqual(['3장은 개수 제한으로 제외됨', '이미지는 최대 50장까지 추가할 수 있습니다'])
})
