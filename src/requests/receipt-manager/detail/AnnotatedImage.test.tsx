/*
 * Presses the receipt image twice and checks what the image window is given after a fresh read of
 * the drawings and after a refused one.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readReceipt } from '../records'
import { AnnotatedImage } from './AnnotatedImage'

it('draws on what colleagues have drawn by now, and not at all while that can’t be read', async () => {
  const openImageWindow = vi.fn(async (_request: object) => ({ ok: true }))
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example', client_token: 'T' }), openImageWindow })
  const line = { type: 'rect', start: { x: 0, y: 0 }, end: { x: 9, y: 9 } }
  // Taken in order: the first answers the load on mount, the second the first press, the third the
  // second press.
  const answers = [Response.json({ shapes: [] }), Response.json({ shapes: [line] }), new Response('', { status: 503 })]
  vi.stubGlobal('fetch', async () => answers.shift())
  const receipt = readReceipt({ _id: 'r1', my_role: 'admin' })
  if (receipt) render(<AnnotatedImage receipt={receipt} src="/r1.png" />)
  // Lets the load on mount take its answer before the presses take theirs.
  await act(async () => {})
  for (const _press of ['read', 'refused']) {
    fireEvent.click(screen.getByRole('button'))
    await act(async () => {})
  }
  expect(openImageWindow.mock.calls).toMatchObject([[{ can_annotate: true, annotations: [line] }], [{ can_annotate: false }]])
})
