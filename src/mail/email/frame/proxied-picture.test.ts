// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { fetchPicture } from './proxied-picture'

// The plus in image/x+xml is not among the characters accepted in a type, so that case falls back
// to image/png.
test.each([
  ['image/webp', 'image/webp'],
  ['image/svg+xml; charset=utf-8', 'none'],
  ['text/html', 'image/png'],
  ['image/x+xml', 'image/png'],
])('a picture that calls itself %s gets our origin as %s', async (sent, shown) => {
  // Stays 'none' when createObjectURL is not called, which is how the SVG case shows that it got a
  // data address.
  let type = 'none'
  vi.spyOn(URL, 'createObjectURL').mockImplementation((picture) => {
    if (picture instanceof Blob) ({ type } = picture)
    return 'blob:1'
  })
  vi.stubGlobal('fetch', async () => ({ ok: true, blob: async () => new Blob(['<svg/>'], { type: sent }) }))
  const address = await fetchPicture('https://chat.example/picture?token=secret', new AbortController().signal)
  expect(type).toBe(shown)
  expect(address).toMatch(shown === 'none' ? /^data:image\/svg/ : /^blob:1$/)
})
