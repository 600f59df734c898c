// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { fetchAttachmentBytes } from './attachment-bytes'
import { imagesToPdf } from './images-to-pdf'
import { pdfFileName, pdfQualityPresets } from './pdf-rules'
import { renderImageToJpeg, type SourceImage } from './render-image'

/**
 * Taken by position, so these names depend on the order of the presets.
 */
const [high, mid, low] = pdfQualityPresets
/**
 * Shared by every bitmap of a test, so its calls count how many were released.
 */
const close = vi.fn()

/** A picture that tells its size as "4000x3000"; anything else cannot be decoded. */
const picture = (size: string, rotate = 0): SourceImage => ({ name: size, mime: 'image/png', data: new TextEncoder().encode(size), rotate })

beforeEach(() => {
  // The mock outlives a single test; without this, calls from earlier ones would be counted too.
  close.mockClear()
  // Stands in for the bitmap decoder and takes the size from the file's own text. "20x10" gives 20
  // and 10, while "notes" has no second part and is refused.
  vi.stubGlobal('createImageBitmap', async (file: Blob) => {
    const [width, height] = (await file.text()).split('x').map(Number)
    if (!height) throw new Error('unreadable')
    return { width, height, close }
  })
  // The decoder's fallback is an image element, so that has to fail as well before a picture
  // counts as unreadable.
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockRejectedValue(new Error('unreadable'))
  const context = { fillRect: vi.fn(), translate: vi.fn(), rotate: vi.fn(), drawImage: vi.fn() }
  // @ts-expect-error Only what the pages are drawn with.
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context)
  // Answers at once with a small blob, so pages have bytes although nothing was drawn.
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((give) => give(new Blob(['jpeg'])))
})

// At 3000 at most, 4000x3000 is scaled by 0.75 to 3000x2250, and a quarter turn swaps the edges.
// 1000x800 is below its limit and stays. For 1x5000 the scale is 0.36, which would round the width
// to 0, so it is held at 1.
test.each([
  ['4000x3000', 0, high, [3000, 2250]],
  ['4000x3000', 90, high, [2250, 3000]],
  ['4000x3000', 180, high, [3000, 2250]],
  ['1000x800', 0, mid, [1000, 800]],
  ['1x5000', 0, low, [1, 1800]],
] as const)('a picture of %s, turned by %d, keeps to the longest edge', async (size, rotate, preset, [cw, ch]) => {
  expect(await renderImageToJpeg(picture(size, rotate), preset)).toMatchObject({ cw, ch })
})

test('leaves out what cannot be read, and says so', async () => {
  const { pageCount, skipped, bytes, size } = await imagesToPdf([picture('20x10'), picture('notes'), picture('10x20')])
  expect([pageCount, size]).toEqual([2, bytes.length])
  expect(skipped).toEqual([{ name: 'notes', reason: '이미지 디코드 실패' }])
  // Two of the three pictures gave a bitmap, and each was closed; the unreadable one never had
  // any.
  expect(close).toHaveBeenCalledTimes(2)
})

// An empty list and a list of unreadable pictures fail with different texts; the latter quotes the
// reason of the first picture skipped.
test.each([
  ['변환할 이미지가 없습니다', []],
  ['모든 이미지를 처리하지 못했습니다 (이미지 디코드 실패)', [picture('a'), picture('b')]],
])('fails with "%s"', async (message, images) => {
  await expect(imagesToPdf(images)).rejects.toThrow(message)
})

// Blank names fall back to "images", and an ending in capitals is not doubled. In the last row the
// spaces are trimmed first, then "/<" and ">?" each become a single underscore, because a run of
// forbidden characters is replaced as one.
test.each([
  ['  ', 'images.pdf'],
  ['견적서.PDF', '견적서.PDF'],
  ['a:b', 'a_b.pdf'],
  [' ../<성수>? ', '.._성수_.pdf'],
])('"%s" becomes the file name "%s"', (name, fileName) => {
  expect(pdfFileName(name)).toBe(fileName)
})

// Each row sets the host's answer and the server's status, then names the text and type expected.
// The host's own type wins over the attachment's, and a 404 after a miss gives nothing at all.
test.each([
  ['the host keeps it', async () => ({ cached: true, data_base64: btoa('host'), mime: 'image/webp' }), 200, 'host', 'image/webp'],
  ['the host lacks it', async () => ({ cached: false }), 200, 'server', 'image/png'],
  ['the host fails', () => Promise.reject(new Error('broken')), 200, 'server', 'image/png'],
  ['the server lacks it too', async () => ({ cached: false }), 404, undefined, undefined],
])('reads an attachment when %s', async (_, fetchAttachment, status, text, mime) => {
  const attachment = { url: '@elsewhere.example/a.png', mime: 'image/png' }
  // The token "t&" has to arrive encoded, and the server's trailing slash must not be doubled.
  const address = 'https://parlora.example/@elsewhere.example/a.png?token=t%26'
  const ask = vi.fn(fetchAttachment)
  const fetch = vi.fn(async () => new Response('server', { status }))
  standInApi({ fetchAttachment: ask })
  vi.stubGlobal('fetch', fetch)
  const bytes = await fetchAttachmentBytes(attachment, 'https://parlora.example/', 't&')
  expect([bytes && new TextDecoder().decode(bytes.data), bytes?.mime]).toEqual([text, mime])
  expect(ask).toHaveBeenCalledWith({ ...attachment, absolute_url: address })
  // A hit in the host's cache must not reach the server; otherwise exactly one request goes out.
  expect(fetch.mock.calls).toEqual(text === 'host' ? [] : [[address]])
})
