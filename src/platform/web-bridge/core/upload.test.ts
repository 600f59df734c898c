// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { uploadFile } from './upload'

vi.mock('~/platform/session/session', () => ({ getClientToken: () => 'T' }))

/** What the server does with the next upload; 0 stands for a connection that breaks. */
const server = { status: 200, text: '{"url":"/uploads/a"}' }
/**
 * The fields of the last form in their order; a file is noted by field name, file name and size.
 */
let sent: [string, string, number?][]

/**
 * Answers within `send` itself, from what `server` holds, so the handlers must be set before
 * `send` is called.
 */
class FakeRequest {
  status = 0
  responseText = ''
  upload: { onprogress?: (step: object) => void } = {}
  onload = () => {}
  onerror = () => {}
  open() {}
  setRequestHeader() {}
  send(form: FormData) {
    sent = [...form].map(([name, value]) => (value instanceof File ? [name, value.name, value.size] : [name, value]))
    // A step without a known length must be dropped. Only the next one may reach the callback, as
    // { sent: 2, total: 3 }.
    this.upload.onprogress?.({ lengthComputable: false, loaded: 1, total: 0 })
    this.upload.onprogress?.({ lengthComputable: true, loaded: 2, total: 3 })
    this.status = server.status
    this.responseText = server.text
    if (server.status) this.onload()
    else this.onerror()
  }
}

beforeEach(() => {
  vi.stubGlobal('XMLHttpRequest', FakeRequest)
  server.status = 200
})

const data = new Uint8Array(3)

// A bare blob has no name and is expected as `upload`. The order of the fields counts too: the
// category stands before the file.
test.each([
  [new File([data], 'a.png'), [['file', 'a.png', 3]]],
  [new Blob([data]), [['file', 'upload', 3]]],
  [
    { data, name: 'a.mp4', category: 'recording' },
    [
      ['category', 'recording'],
      ['file', 'a.mp4', 3],
    ],
  ],
])('uploads a file, a blob or bytes, and tells how far it is %#', async (input, form) => {
  const progress = vi.fn()
  expect(await uploadFile(input, progress)).toEqual({ url: '/uploads/a' })
  expect(sent).toEqual(form)
  expect(progress.mock.calls).toEqual([[{ sent: 2, total: 3 }]])
})

test('a file that has vanished from its disk is no fault of the network', async () => {
  const film = new File([data], 'film.mov')
  // Only the trial read of the first byte fails. The fake request would have answered 200, so the
  // rejection shows that the file is tried before anything is sent.
  vi.spyOn(film, 'slice').mockReturnValue(Object.assign(new Blob(), { arrayBuffer: () => Promise.reject(new Error('NotFoundError')) }))
  await expect(uploadFile({ data: film })).rejects.toThrow('파일을 읽을 수 없습니다')
})

// Each row leaves by another way: 413 by the status check, the HTML by the failed JSON parsing,
// and 0 by `onerror`.
test.each([
  [413, '', '업로드 실패 413'],
  [200, '<html>', '업로드 응답 파싱 실패'],
  [0, '', '업로드 네트워크 오류'],
])('an answer of %i %j fails with "%s"', async (status, text, reason) => {
  Object.assign(server, { status, text })
  await expect(uploadFile(new Blob([data]))).rejects.toThrow(reason)
})
