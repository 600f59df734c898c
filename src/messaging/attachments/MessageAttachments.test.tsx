import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { toast } from '~/foundation/toast/toast'
import type { DownloadProgress } from '~/platform/bridge/core'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MessageAttachments } from './MessageAttachments'
import { PictureRequests } from './PictureRequests'

// The spy keeps the real toast working and records its calls.
vi.mock('~/foundation/toast/toast', { spy: true })
// Replaced by a line of text, enough to see that the editor was opened for the request.
vi.mock('~/messaging/annotations/AttachmentAnnotator', () => ({ AttachmentAnnotator: () => <p>편집기</p> }))

/**
 * One set of mocks for all tests; an attachment is by default reported as not cached.
 */
const bridge = {
  fetchAttachment: vi.fn(async () => ({ cached: false })),
  onDocumentViewerState: vi.fn(),
  openImageWindow: vi.fn(),
  openDocumentWindow: vi.fn(),
  downloadFile: vi.fn(),
  showItemInFolder: vi.fn(),
}

// Clearing forgets the recorded calls but keeps implementations, so the tests that need an answer
// from the host set their own.
beforeEach(() => {
  vi.clearAllMocks()
  standInApi(bridge)
})

const picture = (name: string): AttachmentRecord => ({ url: `/uploads/${name}`, name, mime: 'image/png', size: 10 })
const pdf = { url: '/uploads/plan.pdf', name: 'plan.pdf', mime: 'application/pdf', size: 2048 }

test('of many pictures four are shown, the last with the number of the others, and leads to all', () => {
  // Six pictures and four cells: 6 - 4 gives the "+2", and "e" is not rendered at all. The window
  // still gets all six, with "d" at place 3.
  render(<MessageAttachments attachments={['a', 'b', 'c', 'd', 'e', 'f'].map(picture)} messageId="m1" />)
  expect(screen.queryByLabelText('e')).toBeNull()
  expect(screen.getByText('+2')).toBeTruthy()
  fireEvent.click(screen.getByLabelText('d'))
  expect(bridge.openImageWindow).toHaveBeenCalledWith(
    expect.objectContaining({ title: 'd', gallery_index: 3, gallery: expect.objectContaining({ length: 6 }) }),
  )
})

/** The page could not show the picture, and the server answers so when it is asked whether it has the file. */
async function fail(image: Element | null | undefined, status: number) {
  // Only the status matters here; the body is empty.
  vi.stubGlobal('fetch', async () => new Response(null, { status }))
  await act(async () => fireEvent.error(image ?? expect.fail('no picture')))
}

// Each number is the server's answer to one failure. One 200 makes the picture load again, a
// second 200 makes it a file; 503 and 401 don't count towards that, however often they come.
test.each([
  ['has come, but fails again, is a file', true, [200, 200]],
  ['comes when it is asked for again stays a picture', false, [200]],
  ['does not come stays a picture', false, [503, 401, 503]],
])('what %s', async (name, isFile, answers) => {
  const { container } = render(<MessageAttachments attachments={[picture(name)]} />)
  // Looked up anew each time, because a reload replaces the img and an event on the old one would
  // reach nobody.
  for (const status of answers) await fail(container.querySelector('img'), status)
  expect(screen.queryByRole('button', { name: '자료실에 저장' }) !== null).toBe(isFile)
  expect(container.querySelector('img') === null).toBe(isFile)
})

test('a voice recording that is a video by its type keeps its player, and is listed by its name until a film’s width is known', async () => {
  const { container } = render(<MessageAttachments attachments={[{ ...picture('memo.webm'), mime: 'video/webm' }]} />)
  const player = container.querySelector('video') ?? expect.fail('no player')
  // Made writable so that the film's width can be set further down on the same player.
  Object.defineProperty(player, 'videoWidth', { value: 0, writable: true })
  fireEvent.loadedData(player)
  // Has to wait, since the width is read some time after the event and not at once.
  const save = await screen.findByRole('button', { name: '자료실에 저장' })
  expect(container.querySelector('video')).toBe(player)
  Object.assign(player, { videoWidth: 640 })
  // A resize reads the width again; at 640 the video is no longer only heard, and its row of files
  // goes.
  fireEvent(player, new Event('resize'))
  await waitFor(() => expect(save.isConnected).toBe(false))
})

test('the choice for a document stays when a picture among it turns out not to be one', async () => {
  const { container } = render(<MessageAttachments attachments={['scan', 'b', 'c'].map(picture)} />)
  fireEvent.click(screen.getByText('PDF로 변환'))
  fireEvent.click(screen.getByRole('checkbox', { name: 'b' }))
  // All three start out chosen, and the click takes "b" away, leaving places 0 and 2. The first
  // img is "scan"; two failures turn it into a file, so only "c" is left and the count falls from
  // 2 to 1.
  for (const status of [200, 200]) await fail(container.querySelector('img'), status)
  expect(screen.getByRole('checkbox', { checked: true })).toBe(screen.getByRole('checkbox', { name: 'c' }))
  expect(screen.getByText('1장 선택')).toBeTruthy()
})

test.each([
  ['saved with a path', { saved: true, path: '/home/plan.pdf' }, ['plan.pdf 다운로드 완료', 'success']],
  ['saved by the browser', { saved: true }, undefined],
  ['refused', { saved: false, error: 'HTTP 404' }, ['다운로드 실패: HTTP 404', 'error']],
  ['given up', { saved: false, canceled: true, error: 'aborted' }, undefined],
  ['broken', new Error('gone'), ['다운로드 실패: gone', 'error']],
])('a download that was %s', async (_, outcome, notice) => {
  // Set to the promise's own resolve or reject once the download starts, so the test decides when
  // and how it ends.
  let end = (_: unknown) => {}
  bridge.downloadFile.mockImplementation((_file, onProgress) => {
    // Reported before the promise is returned: 512 of 2048 is the 25% expected below.
    onProgress({ received: 512, total: 2048, done: false })
    return new Promise((resolve, reject) => (end = outcome instanceof Error ? reject : resolve))
  })
  render(<MessageAttachments attachments={[pdf]} />)
  fireEvent.click(screen.getByRole('button', { name: '다운로드' }))
  expect(await screen.findByText('다운로드 중… 25%')).toBeTruthy()
  await act(async () => end(outcome))
  // The row is back to the file's size, so the download no longer counts as running, whatever its
  // outcome.
  expect(screen.getByText('2.0 KB')).toBeTruthy()
  // Compares the whole list of calls, so an outcome without a notice must have raised no toast at
  // all.
  expect(vi.mocked(toast).mock.calls.map(([text, level]) => [text, level])).toEqual(notice ? [notice] : [])
})

test('a download names no number before the host has reported one, the second time too', async () => {
  let report = (_: DownloadProgress) => {}
  let end = (_: unknown) => {}
  bridge.downloadFile.mockImplementation((_file, onProgress) => {
    report = onProgress
    return new Promise((resolve) => (end = resolve))
  })
  render(<MessageAttachments attachments={[pdf]} />)
  // The second pass is the point: the first leaves 25% behind, which must be gone when the next
  // download starts.
  for (const _time of ['first', 'second']) {
    fireEvent.click(screen.getByRole('button', { name: '다운로드' }))
    expect(await screen.findByText('다운로드 중…')).toBeTruthy()
    expect(screen.queryByRole('progressbar')).toBeNull()
    act(() => report({ received: 512, total: 2048, done: false }))
    expect(screen.getByText('다운로드 중… 25%')).toBeTruthy()
    await act(async () => end({ saved: true }))
  }
})

test('a preview is being opened until the host has answered, and then open while its window says so', async () => {
  let answer = (_: object) => {}
  // Each opening replaces `answer`, so it settles the latest request and not the first.
  bridge.openDocumentWindow.mockImplementation(() => new Promise((resolve) => (answer = resolve)))
  render(<MessageAttachments attachments={[pdf]} />)
  // Queried afresh at every use, since its label changes with the viewer's state.
  const eye = () => screen.getAllByRole('button')[1]?.getAttribute('aria-label')
  // Calls the listener registered on the bridge, with the upload's path below "/uploads/" as key.
  const tell = (status: string) => act(async () => bridge.onDocumentViewerState.mock.calls[0]?.[0]({ key: 'plan.pdf', status }))

  fireEvent.click(screen.getByText('plan.pdf'))
  expect(screen.getByText('미리보기 여는 중…')).toBeTruthy()
  await act(async () => answer({ ok: true }))
  expect(eye()).toBe('파일보기')
  await tell('ready')
  expect(eye()).toBe('보는 중 — 클릭 시 창으로')
  await tell('closed')

  fireEvent.click(screen.getByText('plan.pdf'))
  await act(async () => answer({ ok: false }))
  expect(eye()).toBe('파일보기')
  // Exactly once also says that the first opening, which went well, raised no notice.
  expect(toast).toHaveBeenCalledExactlyOnceWith('미리보기를 열 수 없습니다', 'error', { copyable: true })
})

test('what the image window asks for is done at once, also for a message that is not loaded', async () => {
  // Nothing puts "m1" into the store, so it has to come from the host.
  const fetchMessages = vi.fn(async () => [sampleMessage({ id: 'm1', attachments: [picture('a')] })])
  standInApi({ ...bridge, fetchMessages })
  render(<PictureRequests />)
  act(() => useAppStore.getState().setImageViewerRequest({ kind: 'annotate', notification_id: 'm1', attachment_index: 0 }))
  await screen.findByText('편집기')
  expect(fetchMessages).toHaveBeenCalledWith({ id: 'm1', limit: 1 })
  // The request is taken out of the store, so it is not carried out a second time.
  expect(useAppStore.getState().imageViewerRequest).toBeNull()
})
