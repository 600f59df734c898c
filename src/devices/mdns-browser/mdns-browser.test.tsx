import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { displayNameOf, mdnsServiceLabel } from './grouping'
import { manifest } from './index'
import { MdnsBrowserView } from './MdnsBrowserView'

test('a note written while a search runs is still there after it, and after reopening', async () => {
  const printer = { name: 'Office Printer._ipp._tcp.local', type: '_ipp._tcp', ipv4: '10.0.0.7', port: 631 }
  let onFound: (payload: unknown) => void = () => undefined
  let endSearch: (found: unknown) => void = () => undefined
  standInApi({
    plugin: {
      storage: memoryDatabase(),
      // Stays pending until the test calls `endSearch`, which keeps the search running while the
      // note is written.
      service: async () => new Promise((resolve) => (endSearch = resolve)),
      onEvent: (_id, _event, listener) => {
        onFound = listener
        return () => undefined
      },
    },
  })
  const context = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
  const { unmount } = render(<MdnsBrowserView ctx={context} />)
  // The search has to start before the printer is announced, because starting one empties the live
  // list.
  fireEvent.click(await screen.findByRole('button', { name: '발견 시작' }))
  act(() => onFound(printer))
  fireEvent.click(await screen.findByRole('button', { name: '+ 메모' }))
  const field = screen.getByRole('textbox', { name: 'Office Printer 메모' })
  fireEvent.change(field, { target: { value: ' 3층 ' } })
  // An Enter that belongs to an input method's composition, as in typing Hangul, must not save:
  // the field has to stay in the document.
  fireEvent.keyDown(field, { key: 'Enter', isComposing: true })
  expect(field.isConnected).toBe(true)
  fireEvent.keyDown(field, { key: 'Enter' })
  await screen.findByText(/3층/)

  // The same printer without its address: the list goes by what was just heard, the database keeps what it knew.
  await act(async () => endSearch([{ ...printer, ipv4: undefined }]))
  // The button gets its idle label back only when the whole action is over, the refresh from the
  // database included.
  await screen.findByRole('button', { name: '발견 시작' })
  expect(screen.getByText(/3층/)).toBeTruthy()
  unmount()
  render(<MdnsBrowserView ctx={context} />)
  // The note keeps its own spaces: the row adds the icon and one space, and ` 3층 ` follows
  // unchanged, hence two spaces in the middle.
  expect((await screen.findByText(/3층/)).textContent).toBe('📝  3층 ')
  // Saving the note inserted the row with this address, and the later sighting without one left it
  // in place.
  expect(screen.getByText('10.0.0.7:631')).toBeTruthy()
})

test.each([
  ['Office Printer._ipp._tcp.local', 'Office Printer'],
  ['v1.2 sensor._http._tcp.local', 'v1.2 sensor'],
  ['printer.local', 'printer.local'],
])('%s is shown as %s', (name, shown) => expect(displayNameOf(name)).toBe(shown))

test.each([
  ['_rtsp._tcp', 'RTSP (CCTV)'],
  ['constructor', 'constructor'],
  ['_matter._tcp', '_matter._tcp'],
])('services of the type %s are called %s', (type, label) => expect(mdnsServiceLabel(type)).toBe(label))
