/*
 * Checks the plain functions behind the attachments, without rendering: which files can be
 * previewed, the key a document viewer uses, the size of a single picture, and the request sent to
 * the image window. Most are tables of input and expected result, built on one plain file whose
 * fields each row overrides.
 */
import { expect, test } from 'vitest'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { canPreview, documentViewerKey, groupAttachments } from './file-kinds'
import { imageWindowRequest } from './image-window'
import { tileSize } from './tile-size'

const file = (change: Partial<AttachmentRecord>): AttachmentRecord => ({
  url: '/uploads/a',
  name: 'a',
  mime: 'application/octet-stream',
  size: 1,
  ...change,
})

/**
 * The largest size still previewed; one byte more is refused.
 */
const limit = 100 * 1024 * 1024

// The ending is what follows the last dot, in any case. Without a dot it is the whole name, so
// "pdf" passes and "README" does not.
test.each<[Partial<AttachmentRecord>, boolean]>([
  [{ name: '공고문.HWP' }, true],
  [{ name: 'README' }, false],
  [{ name: 'pdf' }, true],
  [{ name: '보고서.pdf', size: limit }, true],
  [{ name: '보고서.pdf', size: limit + 1 }, false],
  [{ mime: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document' }, true],
  [{ mime: 'application/x-hwp' }, true],
  [{ mime: 'application/pdfx' }, false],
  [{ name: 'a.zip', mime: 'application/zip' }, false],
])('the document viewer takes %j: %s', (change, expected) => {
  expect(canPreview(file(change))).toBe(expected)
})

// Only one leading "uploads/" goes. A full address loses its host and query but stays encoded, and
// "httpd.conf" is no address, as no colon follows the "http".
test.each([
  ['/uploads/2026/a.pdf', '2026/a.pdf'],
  ['uploads/uploads/a.pdf', 'uploads/a.pdf'],
  ['https://parlora.example/uploads/a%20b.pdf?x=1', 'a%20b.pdf'],
  ['httpd.conf', 'httpd.conf'],
])('the document viewer knows %s as %s', (address, key) => {
  expect(documentViewerKey(address)).toBe(key)
})

// Limits are 260 wide and 220 high: 800 × 260 / 1200 gives 173, and 300 × 220 / 900 gives 73.
// Smaller pictures are not enlarged, and a thumbnail's size goes before the picture's own.
test.each<[Partial<AttachmentRecord>, number[]]>([
  [{ width: 1200, height: 800 }, [260, 173]],
  [{ width: 300, height: 900 }, [73, 220]],
  [{ width: 100, height: 80 }, [100, 80]],
  [{ width: 4000, height: 100, thumbWidth: 200, thumbHeight: 100 }, [200, 100]],
  [{ width: 0, height: 100 }, []],
])('a single picture of %j is shown at %j', (change, size) => {
  expect(Object.values(tileSize(file(change)) ?? {})).toEqual(size)
})

test('the image window gets every picture, each named by its place in the whole message', () => {
  const picture = (name: string) =>
    file({ name, mime: 'image/png', url: `/uploads/${name}`, thumbUrl: name === 'b' ? '/uploads/tiny' : undefined })
  // The notes stand at 0 and the video at 2, so the pictures keep places 1 and 3 although they are
  // first and second in the gallery.
  const { pictures } = groupAttachments([file({ name: 'notes' }), picture('a'), file({ mime: 'video/mp4' }), picture('b')])
  const shown = pictures[1] ?? expect.fail('no second picture')
  const context = { canAnnotate: true, addressOf: (path: string) => `${path}?token=t` }
  expect(imageWindowRequest(pictures, shown, { ...context, messageId: 'm1' })).toMatchObject({
    notification_id: 'm1',
    attachment_index: 3,
    src: '/uploads/b?token=t',
    width: 0,
    can_annotate: true,
    gallery_index: 1,
    gallery: [
      { thumb: '/uploads/a?token=t', attachment_index: 1 },
      { thumb: '/uploads/tiny?token=t', attachment_index: 3 },
    ],
  })
  // While the message is being sent nobody can draw on its pictures.
  expect(imageWindowRequest(pictures, shown, { ...context, messageId: undefined })).toMatchObject({
    notification_id: null,
    can_annotate: false,
  })
})
