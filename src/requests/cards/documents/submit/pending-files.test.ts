/*
 * Runs the pending-files store against a fake upload call and a mocked toast. Each test gets its
 * own store from setUp, whose publish callback keeps the latest rows in `shown`, so the tests read
 * what a dialog would draw.
 */
import { expect, test, vi } from 'vitest'
import { toast } from '~/foundation/toast/toast'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPendingFiles, defaultFileLimits, type PendingFile, readyAttachments } from './pending-files'

vi.mock('~/foundation/toast/toast')

const picked = (...names: string[]) => names.map((name) => new File(['내용'], name))
const stored: AttachmentRecord = { url: '/uploads/a', name: 'a.pdf', mime: 'application/pdf', size: 6 }

function setUp() {
  const uploadFile = vi.fn(async () => stored)
  standInApi({ uploadFile })
  const shown = { files: [] as PendingFile[] }
  const pending = createPendingFiles((files) => {
    shown.files = files
  })
  return { uploadFile, shown, pending }
}

test('a refused kind uses up a place of its pick, and a failed row keeps its place without being submitted', async () => {
  const { uploadFile, shown, pending } = setUp()
  // Three places for four picks: d.pdf is cut off before the kinds are checked, so it doesn't move
  // up when b.pdf.exe is refused, and two rows remain.
  const limits = { allow_multiple: true, max_files: 3, allowed_exts: ['.pdf', '.hwp'] }
  uploadFile.mockRejectedValueOnce(new Error('너무 큽니다'))
  await pending.add(picked('a.PDF', 'b.pdf.exe', 'c.hwp', 'd.pdf'), limits)
  expect(shown.files).toMatchObject([{ name: 'a.PDF', error: '너무 큽니다' }, { name: 'c.hwp' }])
  expect(toast).toHaveBeenLastCalledWith('허용되지 않은 형식: b.pdf.exe (허용: .pdf, .hwp)', 'error')
  // The store adds width and height as undefined, which toEqual treats as absent.
  expect(readyAttachments(shown.files)).toEqual([stored])

  // One place is left: e.pdf takes it and f.pdf is dropped. After that g.pdf finds no room.
  await pending.add(picked('e.pdf', 'f.pdf'), limits)
  expect(toast).toHaveBeenLastCalledWith('최대 3개까지 첨부할 수 있습니다', 'error')
  await pending.add(picked('g.pdf'), limits)
  expect(shown.files).toHaveLength(3)
})

test('nothing is ready during an upload; a removed row stays away, and what closing cuts short is told', async () => {
  const { uploadFile, shown, pending } = setUp()
  await pending.add(picked('a.pdf'), defaultFileLimits)
  let finish = (_file: AttachmentRecord) => {}
  // Holds the upload of b.pdf open until `finish` is called.
  uploadFile.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)))
  const adding = pending.add(picked('b.pdf', 'c.pdf'), defaultFileLimits)
  expect(readyAttachments(shown.files)).toEqual([])

  pending.remove(shown.files[1]?.id ?? '')
  // Runs in the same turn as the removal, before the loop can go on to c.pdf, which is therefore
  // still waiting and becomes a failed row.
  pending.discard()
  finish(stored)
  await adding
  expect(shown.files).toMatchObject([{ name: 'a.pdf' }, { name: 'c.pdf', error: expect.stringContaining('중단') }])
  expect(readyAttachments(shown.files)).toEqual([stored])
  // For a.pdf and b.pdf; c.pdf was never started.
  expect(uploadFile).toHaveBeenCalledTimes(2)
})

test('a file that waits behind one whose upload hangs is uploaded once that one is removed', async () => {
  const { uploadFile, shown, pending } = setUp()
  // This upload never settles, so only the removal can end the wait for it.
  uploadFile.mockReturnValueOnce(new Promise(() => {}))
  const adding = pending.add(picked('a.pdf', 'b.pdf'), defaultFileLimits)
  pending.remove(shown.files[0]?.id ?? '')
  await adding
  expect(shown.files).toMatchObject([{ name: 'b.pdf', attachment: stored }])
})
