/*
 * Covers both ways a picture's marks are shown: as an SVG layer over it and burnt into a saved
 * PNG. The saving tests run the real loading and export code and replace only the host API, the
 * image decoder and the canvas, then look at what saveFileAs receives. The file content tells the
 * results apart: 'png' comes from the canvas, 'original' from the server.
 */
import { render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import type { AnnotationShape, AttachmentRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AnnotationOverlay } from './AnnotationOverlay'
import { annotatedFileName } from './annotated-png'
import { saveAnnotatedPicture } from './save-annotated'

const color = '#ef4444'
const at = (x: number, y: number) => ({ x, y })
const arrow: AnnotationShape = { type: 'arrow', start: at(0, 0), end: at(40, 0), color, width: 2 }

test('marks are drawn in their order; what has no extent or an unknown kind is left out', () => {
  // @ts-expect-error A kind that a later version may send.
  const unknown: AnnotationShape = { type: 'star', color }
  // Five marks go in and two come out: the arrow has no length, the pen has one point and the star
  // is no known kind.
  const shapes: AnnotationShape[] = [
    { type: 'rect', start: at(30, 30), end: at(10, 5), color, width: 2 },
    { type: 'arrow', start: at(9, 9), end: at(9, 9), color, width: 2 },
    { type: 'pen', points: [at(1, 1)], color, width: 2 },
    unknown,
    { type: 'text', pos: at(5, 50), text: '여기', color, fontSize: 24 },
  ]
  const { container } = render(<AnnotationOverlay shapes={shapes} width={100} height={80} />)
  const layer = container.querySelector('svg')
  expect(layer?.getAttribute('viewBox')).toBe('0 0 100 80')
  // The 'g' is the text mark with its box; an arrow would also be a 'g', which is why the text is
  // checked next.
  expect([...(layer?.children ?? [])].map(({ tagName }) => tagName)).toEqual(['rect', 'g'])
  expect(layer?.querySelector('text')?.textContent).toBe('여기')
  // The rectangle was given from its lower right corner, yet must come out as the upper left
  // corner and a positive size.
  expect(['x', 'y', 'width', 'height'].map((name) => layer?.firstElementChild?.getAttribute(name))).toEqual(['10', '5', '20', '25'])
})

// Only the last extension is replaced, and a name without a dot just gets the ending added.
test.each([
  ['scan.final.jpg', 'scan.final-annotated.png'],
  ['현장', '현장-annotated.png'],
])('%s with its marks is saved as %s', (name, saved) => {
  expect(annotatedFileName(name)).toBe(saved)
})

const saveFileAs = vi.fn()
const drawn = vi.fn()

beforeEach(() => {
  saveFileAs.mockClear()
  drawn.mockClear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  standInApi({ saveFileAs, fetchAttachment: async () => ({ cached: true, data_base64: btoa('original'), mime: 'image/jpeg' }) })
  // The decoded size of 4 by 3 differs from the stored 400 by 300 on purpose of the check on
  // drawImage: only the stored size may reach it.
  vi.stubGlobal('createImageBitmap', async () => ({ width: 4, height: 3, close: () => {} }))
  // Reading a property gives a function that returns a width of 30, except drawImage, which is
  // recorded. The set trap must return true, since a falsy result throws in strict mode.
  const context = new Proxy({}, { get: (_, name) => (name === 'drawImage' ? drawn : () => ({ width: 30 })), set: () => true })
  // @ts-expect-error Takes every stroke and keeps none.
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context)
})

const picture: AttachmentRecord = { url: '/uploads/a', name: 'a.jpg', mime: 'image/jpeg', size: 8, width: 400, height: 300 }

// The columns after the title are the change to the picture, the blob that the canvas yields, and
// the expected name and content. A null blob stands for a canvas that can't encode its content.
test.each<[string, Partial<AttachmentRecord>, Blob | null, string, string]>([
  ['with its marks, at the stored size', { annotations: [arrow] }, new Blob(['png']), 'a-annotated.png', 'png'],
  ['as it is without marks', { annotations: [] }, new Blob(['png']), 'a.jpg', 'original'],
  ['as it is when no size is known', { annotations: [arrow], width: undefined }, new Blob(['png']), 'a.jpg', 'original'],
  ['as it is when the marks cannot be drawn', { annotations: [arrow] }, null, 'a.jpg', 'original'],
])('a picture is saved %s', async (_, change, png, name, content) => {
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((give) => give(png))
  await saveAnnotatedPicture({ ...picture, ...change })
  const saved = saveFileAs.mock.calls[0]?.[0]
  expect([saved.name, new TextDecoder().decode(saved.data)]).toEqual([name, content])
  // The first argument is the decoded picture and is cut off; the rest is the target position and
  // size.
  if (content === 'png') expect(drawn.mock.calls[0]?.slice(1)).toEqual([0, 0, 400, 300])
})

test('a marked picture is not saved without its marks when what draws them does not come', async () => {
  // doMock is not hoisted and affects only later imports. It works because the drawing module is
  // imported at the moment of saving, and it comes last so that the tests above get the real
  // module.
  vi.doMock('./annotated-png', () => Promise.reject(new Error('gone')))
  await saveAnnotatedPicture({ ...picture, annotations: [arrow] })
  expect(saveFileAs).not.toHaveBeenCalled()
  // Compares the whole list, so it also shows that none of the saves before raised a toast.
  expect(getToasts().map(({ message }) => message)).toEqual(['파일을 불러오지 못했습니다. 잠시 후 다시 시도해 주세요.'])
})
