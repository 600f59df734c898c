// @vitest-environment happy-dom

import { beforeEach, expect, it, vi } from 'vitest'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { blocksSending, type ComposerAttachment, maxAttachmentBytes, uploadedRecords } from './attachment'
import { type AttachmentTray, createAttachmentTray } from './attachment-tray'
import { previewAddress } from './phone-preview'
import { readFileAsArrayBuffer } from './read-file'

const uploadFile = vi.fn()
const uploadedAs = (name: string) => ({ url: `/uploads/${name}`, name, mime: 'text/plain', size: 3 })
/**
 * All trays share one key, so a second tray opened in a test stands for another window on the same
 * stored draft.
 */
const openTray = () => createAttachmentTray('message-files:main:design')

beforeEach(() => {
  announceUserChange()
  admitDrafts()
  uploadFile.mockReset().mockImplementation(async ({ name }) => uploadedAs(name))
  standInApi({ uploadFile, getSettings: async () => ({ server_url: 'https://talk.test', client_token: 't' }) })
})

const files = (count: number, type = 'text/plain') =>
  Array.from({ length: count }, (_, index) => new File(['abc'], `${index + 1}`, { type }))
const names = (tray: AttachmentTray) => tray.getAttachments().map(({ file, name }) => file?.name ?? name)
const first = (tray: AttachmentTray): ComposerAttachment => {
  const [attachment] = tray.getAttachments()
  if (!attachment) throw new Error('The tray is empty')
  return attachment
}

it('takes six files at most, also when more come while the first are being read, and says how many stay out', async () => {
  const tray = openTray()
  tray.add(files(4))
  tray.add(files(10))
  // Chips enter the tray before their files are read, so the second call finds 4 places taken: 6 -
  // 4 = 2 of its 10 files go in, and 8 stay out.
  expect(names(tray)).toEqual(['1', '2', '3', '4', '1', '2'])
  expect(getToasts().at(-1)?.message).toContain('8개는 첨부하지 않았습니다.')
  tray.add(files(1))
  await vi.waitFor(() => expect(uploadedRecords(tray.getAttachments())).toHaveLength(6))
})

it('holds a file back that is too large or cannot be uploaded, and says why', async () => {
  const tray = openTray()
  const huge = new File([], 'film.mov')
  // An own property hides the getter of the prototype, so no 600 MB need to exist. The extra byte
  // matters, as a file of just the limit is accepted.
  Object.defineProperty(huge, 'size', { value: maxAttachmentBytes + 1 })
  uploadFile.mockRejectedValue(new Error('업로드 실패 413'))
  tray.add([huge, ...files(1)])
  await vi.waitFor(() => expect(tray.getAttachments().every(({ uploading }) => !uploading)).toBe(true))
  expect(tray.getAttachments().map(({ error }) => error)).toEqual(['파일이 너무 큽니다 (최대 600MB)', '업로드 실패 413'])
  // Without data the large file's turn ends before the upload call, so the one call is for the
  // small file.
  expect(uploadFile).toHaveBeenCalledTimes(1)
})

it('hands a large file over without reading it', async () => {
  const film = Object.defineProperty(new File(['abc'], 'film.mov'), 'size', { value: 33 * 1024 ** 2 })
  openTray().add([film])
  await vi.waitFor(() => expect(uploadFile).toHaveBeenCalled())
  expect(uploadFile.mock.calls[0]?.[0].data).toBe(film)
})

it('drops the result of an upload whose chip has gone', async () => {
  const tray = openTray()
  let finish = (_: unknown) => {}
  // The executor runs at once, so `finish` is the real one before any file is added. This answer
  // goes to the first file; the second gets the usual one.
  uploadFile.mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve
    }),
  )
  tray.add(files(2))
  await vi.waitFor(() => expect(uploadFile).toHaveBeenCalled())
  tray.remove(first(tray).id)
  // This mock ignores the abort signal, so the first upload keeps its turn until here. `change`
  // then finds no chip with its id, and the second file's turn comes.
  finish(uploadedAs('1'))
  await vi.waitFor(() => expect(first(tray).uploaded).toEqual(uploadedAs('2')))
  expect(names(tray)).toEqual(['2'])
})

it('uploads one file after the other; removing one ends its upload or takes it out of the line, which a failure does not stop', async () => {
  const tray = openTray()
  uploadFile.mockImplementationOnce(
    (_content, _onProgress, removal: AbortSignal) =>
      new Promise((_, reject) => removal.addEventListener('abort', () => reject(new Error('업로드 네트워크 오류')))),
  )
  tray.add(files(4))
  await vi.waitFor(() => expect(uploadFile).toHaveBeenCalled())
  // This file is still waiting, so no upload has to be ended: when its turn comes, `upload` sees
  // that the chip is gone and returns.
  tray.remove(tray.getAttachments()[1]?.id ?? '')
  expect(uploadFile).toHaveBeenCalledTimes(1)
  // Must stand before the removal, which frees the turn. File 2 makes no call, so this failure
  // falls to file 3, and file 4 still goes up.
  uploadFile.mockRejectedValueOnce(new Error('업로드 실패 413'))
  tray.remove(first(tray).id)
  await vi.waitFor(() => expect(uploadedRecords(tray.getAttachments())).toHaveLength(1))
  expect(uploadFile.mock.calls.map(([{ name }]) => name)).toEqual(['1', '3', '4'])
  expect(tray.getAttachments().map(({ error }) => error)).toEqual(['업로드 실패 413', undefined])
})

it('shows the files again in another window and after a reload; one that was still being uploaded holds the message', async () => {
  const tray = openTray()
  let finish = (_: unknown) => {}
  uploadFile.mockResolvedValueOnce(uploadedAs('1')).mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve
    }),
  )
  tray.add(files(2))
  await vi.waitFor(() => expect(first(tray).uploaded).toEqual(uploadedAs('1')))
  // Restored from the stored draft, which holds no file: chip 2 has no record yet and so gets an
  // error, which blocks sending in this window.
  const other = openTray()
  expect(other.getAttachments()).toMatchObject([
    { name: '1', uploaded: uploadedAs('1') },
    { name: '2', error: expect.any(String) },
  ])

  finish(uploadedAs('2'))
  await vi.waitFor(() => expect(uploadedRecords(tray.getAttachments())).toHaveLength(2))
  // Reads the draft that the first tray wrote when its upload ended; with a record there, the
  // error is dropped.
  other.follow()
  expect(blocksSending(other.getAttachments())).toBe(false)
  other.remove(first(other).id)
  tray.follow()
  expect(names(tray)).toEqual(['2'])
})

it('holds the message while a file is still being read, which the next user does not get', async () => {
  const read = FileReader.prototype.readAsArrayBuffer
  const goOn: (() => void)[] = []
  const slowly = vi.spyOn(FileReader.prototype, 'readAsArrayBuffer').mockImplementation(function (this: FileReader, file) {
    goOn.push(() => read.call(this, file))
  })
  const tray = openTray()
  tray.add(files(2))
  // `add` reaches the file reader before it returns, so both reads are already parked and later
  // readers can work as usual.
  slowly.mockRestore()
  expect(blocksSending(tray.getAttachments())).toBe(true)
  announceUserChange()
  tray.follow()
  expect(tray.getAttachments()).toEqual([])
  for (const readFile of goOn) readFile()
  // Begun after the parked reads, this one gives them time to end; without it the check below
  // could pass before they do.
  await readFileAsArrayBuffer(new Blob(['read after them']))
  expect(uploadFile).not.toHaveBeenCalled()
})

it('frees the memory of a preview once its message is sent, and not while it may come back', async () => {
  const revoke = vi.spyOn(URL, 'revokeObjectURL')
  const tray = openTray()
  tray.add(files(1, 'image/png'))
  await vi.waitFor(() => expect(first(tray).previewUrl).toBeDefined())
  const { previewUrl } = first(tray)
  const taken = tray.take()
  expect(revoke).not.toHaveBeenCalled()
  tray.release(taken)
  // A released address has left the set of previews, so the second call revokes nothing.
  tray.release(taken)
  expect(revoke.mock.calls).toEqual([[previewUrl]])
})

it('takes a file from the phone once', async () => {
  const tray = openTray()
  // No preview is fetched for a text file, so the first call has set its chip before the second
  // looks for the same address.
  await Promise.all([tray.receive(uploadedAs('a')), tray.receive(uploadedAs('a'))])
  expect(names(tray)).toEqual(['a'])
  expect(uploadFile).not.toHaveBeenCalled()
})

it.each([
  ['/uploads/a.png', 'https://talk.test/uploads/a.png?token=a%2Fb'],
  ['@evil.test/a.png', 'https://talk.test/@evil.test/a.png?token=a%2Fb'],
  ['https://talk.test/uploads/a.png?w=1', 'https://talk.test/uploads/a.png?w=1&token=a%2Fb'],
  ['https://talk.test.evil.test/a.png', 'https://talk.test.evil.test/a.png'],
  ['http://talk.test/a.png', 'http://talk.test/a.png'],
])('shows %s by the address %s', (url, address) => {
  expect(previewAddress(url, 'https://talk.test', 'a/b')).toBe(address)
})
