/*
 * Drives the viewer through its host, the way the page does: a window event carries the request,
 * and the dialog, its picture and the toasts are then read back. The host is rendered afresh
 * before each test and removed after it. Covered are the first picture, leafing, closing and
 * saving.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import type { ImageWindowRequest } from '~/platform/bridge/core'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { WebImageViewerHost } from './WebImageViewerHost'

const request = { notification_id: 'm1', attachment_index: 0, title: '현장 사진', src: 'https://pic/0', can_annotate: false }
const gallery = ['a', 'b', 'c'].map((name) => ({ src: `https://pic/${name}`, name }))

async function open(fields: Partial<ImageWindowRequest>): Promise<void> {
  // Fields given by a test override the single-picture request. The spread makes a new object each
  // time, which the viewer takes as a new request.
  act(() => void window.dispatchEvent(new CustomEvent('parlora:web-image-viewer', { detail: { ...request, ...fields } })))
  // The viewer's code is imported on demand, so the dialog can't be expected right after the
  // event.
  await screen.findByRole('dialog')
}
const press = (key: string) => fireEvent.keyDown(document.body, { key })
const shown = () => screen.getByRole('img').getAttribute('src')

beforeEach(() => {
  standInApi()
  render(<WebImageViewerHost />)
})
afterEach(cleanup)

it.each([
  [5, 'https://pic/c'],
  [-1, 'https://pic/a'],
  [undefined, 'https://pic/a'],
])('opens a gallery at its picture %s', async (gallery_index, src) => {
  // An index outside the gallery is clamped: 5 becomes 2, the last of three pictures, and -1
  // becomes 0. A missing index counts as 0.
  await open({ gallery, gallery_index })
  expect(shown()).toBe(src)
})

it('leafs around the ends of a gallery, and begins a new request at its own picture', async () => {
  await open({ gallery, gallery_index: 0 })
  press('ArrowLeft')
  expect(shown()).toBe('https://pic/c')
  // From index 2 the first press wraps to 0 and the second reaches 1, which is picture b.
  press('ArrowRight')
  press('ArrowRight')
  expect(shown()).toBe('https://pic/b')

  await open({ gallery: gallery.slice(0, 2), gallery_index: 0 })
  expect(shown()).toBe('https://pic/a')
})

it('shows a picture by itself without anything to leaf through, until Escape', async () => {
  // An empty gallery counts as none, so the request's own address and title are used.
  await open({ gallery: [] })
  press('ArrowRight')
  expect(shown()).toBe('https://pic/0')
  // The text is the title alone, which also proves that no "1 / 1" counter is drawn.
  expect(screen.getByRole('dialog').textContent).toBe('현장 사진')
  press('Escape')
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('closes when its user has signed out elsewhere', async () => {
  await open({ gallery })
  act(() => emit(api.onLoggedOut, {}))
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('saves a picture without leaving the token in the list of downloads', async () => {
  // The first call is answered with the refusal, later ones with success.
  const downloadFile = vi.fn().mockResolvedValue({ saved: true }).mockResolvedValueOnce({ saved: false, error: '권한이 없습니다' })
  standInApi({ downloadFile })
  Object.assign(useAppStore.getState(), { settings: { client_token: 'secret' } })
  const links: string[] = []
  // Clicks on links are recorded instead of followed, so the test can tell which addresses were
  // saved that way.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this.href)
  })
  const src = 'https://messenger/uploads/a.png?token=secret'
  await open({ gallery: [{ src, name: 'a.png' }, ...gallery], gallery_index: 0 })
  const save = () => fireEvent.click(screen.getByRole('button', { name: '다운로드' }))
  save()
  await vi.waitFor(() => expect(getToasts().at(-1)?.message).toBe('다운로드 실패: 권한이 없습니다'))
  expect(downloadFile).toHaveBeenCalledExactlyOnceWith({ url: src, name: 'a.png' }, expect.anything())
  save()
  await vi.waitFor(() => expect(getToasts(), 'once it is saved, nothing says that it failed').toEqual([]))
  press('ArrowRight')
  save()
  // Only the picture from the other address went through a link. The one with the token in its
  // address was saved twice without appearing here.
  expect(links).toEqual(['https://pic/a'])
})
