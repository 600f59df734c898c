import { beforeEach, expect, test, vi } from 'vitest'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { imagesToPdf } from '~/foundation/images-to-pdf/images-to-pdf'
import { pdfSendLimitBytes } from '~/foundation/images-to-pdf/pdf-rules'
import { useAppStore } from '~/foundation/store/app-store'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { pictureDocumentName } from './pdf-name'
import { postPicturesAsPdf } from './post-pictures'

vi.mock('~/foundation/images-to-pdf/images-to-pdf', () => ({ imagesToPdf: vi.fn() }))

const picture = (name: string): AttachmentRecord => ({ url: `/uploads/${name}`, name, mime: 'image/png', size: 1 })
/**
 * The note is only blanks, so after trimming the default text is posted instead.
 */
const posting = { pictures: [picture('a.png'), picture('b.png'), picture('c.png')], channel: 'design', note: '  ' }
const sendMessage = vi.fn()
const uploadFile = vi.fn()

const post = () => postPicturesAsPdf(posting, () => {})
/**
 * The temporary row has an id of its own; `sent` tells whether it was swapped for the server's
 * 'm1'.
 */
const rows = () => useAppStore.getState().messages.map(({ id, pending, queued }) => ({ sent: id === 'm1', pending, queued }))

beforeEach(() => {
  vi.clearAllMocks()
  useAppStore.setState({ messages: [], currentChannel: 'design' })
  const name = 'a-외2.pdf'
  uploadFile.mockResolvedValue({ url: '/uploads/x', name, mime: 'application/pdf', size: 9 })
  // One page for each picture and none skipped, so an undisturbed post gives 3 pages and 0 left
  // out.
  vi.mocked(imagesToPdf).mockImplementation(async (images) => ({
    bytes: new Uint8Array(9),
    pageCount: images.length,
    skipped: [],
    size: 9,
  }))
  standInApi({ sendMessage, uploadFile, fetchAttachment: async () => ({ cached: true, data_base64: 'AA==', mime: 'image/png' }) })
})

test.each([
  ['sent', { notification_id: 'm1' }, undefined, [{ sent: true, pending: false, queued: false }]],
  ['queued', { queued: true }, undefined, [{ sent: false, pending: true, queued: true }]],
  ['never confirmed', {}, unconfirmedSendText, []],
  ['refused', new Error('HTTP 403'), 'HTTP 403', []],
])('a document that is %s', async (_, answer, problem, shown) => {
  if (answer instanceof Error) sendMessage.mockRejectedValue(answer)
  else sendMessage.mockResolvedValue(answer)
  // The `catch` turns a failure into its message, so one assertion covers both cases: the expected
  // problem, or the normal result where none is given.
  await expect(post().catch((failure) => failure.message)).resolves.toEqual(problem ?? { pageCount: 3, leftOut: 0 })
  expect(rows()).toEqual(shown)

  // The same outcome in another channel, whose messages are not on screen.
  useAppStore.setState({ messages: [], currentChannel: 'notice' })
  await expect(post().catch((failure) => failure.message)).resolves.toEqual(problem ?? { pageCount: 3, leftOut: 0 })
  expect(rows()).toEqual([])
})

test('pictures that could not be loaded or read are counted', async () => {
  sendMessage.mockResolvedValue({ notification_id: 'm1' })
  // With no cached copy and a 404 from `fetch`, a picture yields no bytes and is dropped before
  // the PDF is made.
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
  api.fetchAttachment = async ({ url }) => ({ cached: url !== '/uploads/a.png', data_base64: 'AA==' })
  // 'a.png' fails to load and the builder skips 'b.png', so one page remains of three pictures and
  // 3 - 1 = 2 are left out. The default text counts the page, not the pictures.
  vi.mocked(imagesToPdf).mockResolvedValue({ bytes: new Uint8Array(9), pageCount: 1, skipped: [{ name: 'b.png', reason: '' }], size: 9 })
  expect(await post()).toEqual({ pageCount: 1, leftOut: 2 })
  expect(sendMessage.mock.calls[0]?.[0]).toMatchObject({ channel: 'design', body: '1개 이미지 PDF' })
})

test('nothing is posted when no picture could be loaded, or when the document is too large', async () => {
  // A single byte above the limit is enough for the refusal.
  vi.mocked(imagesToPdf).mockResolvedValue({ bytes: new Uint8Array(9), pageCount: 3, skipped: [], size: pdfSendLimitBytes + 1 })
  await expect(post()).rejects.toThrow("PDF 가 너무 큽니다 (25.0 MB). '경량' 품질로 다시 시도하세요")
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
  api.fetchAttachment = async () => ({ cached: false })
  await expect(post()).rejects.toThrow('이미지를 불러오지 못했습니다')
  // Stands at the end to cover both refusals: each has to come before the upload.
  expect(uploadFile).not.toHaveBeenCalled()
})

// '.png' loses everything with its extension, so the fallback 'images' is used. The colon in
// 'con:1.png' comes out as an underscore.
test.each([
  [['영수증.jpeg'], '영수증.pdf'],
  [['con:1.png'], 'con_1.pdf'],
  [['a.png', 'b.png', 'c.png'], 'a-외2.pdf'],
  [['.png'], 'images.pdf'],
])('%j become %s', (names, documentName) => {
  expect(pictureDocumentName(names.map(picture))).toBe(documentName)
})
