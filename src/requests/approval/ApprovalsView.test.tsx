import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { normalizeManifest } from '~/foundation/plugins/platforms'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { manifest } from '.'
import { ApprovalsView } from './ApprovalsView'

/**
 * Matches titles that are nothing but "문서" and a number, so other texts on the page are not
 * counted as rows.
 */
const rows = () => screen.queryAllByText(/^문서 \d+$/)
const press = (name: RegExp) => act(async () => fireEvent.click(screen.getByRole('button', { name })))

test('documents beyond the first fifty are reached, and stay while their box is open, but not in the next one', async () => {
  // Has 60 documents at most: the first request yields a full page of 50, the next, with a limit
  // of 100, yields 60. Those 60 are fewer than were asked for, so the button for more goes away.
  const list = vi.fn(async ({ limit = 0 }) => ({
    items: Array.from({ length: Math.min(limit, 60) }, (_, place) => ({ _id: `${place}`, title: `문서 ${place}`, status: 'pending' })),
  }))
  standInApi({ approvals: { list, stats: async () => ({ pending: 60 }) } })
  await act(async () => render(<ApprovalsView ctx={createPluginContext(normalizeManifest(manifest))} />))
  expect(rows()).toHaveLength(50)
  await press(/더 보기/)
  await press(/새로고침/)
  expect(rows()).toHaveLength(60)
  expect(screen.queryByRole('button', { name: /더 보기/ })).toBeNull()

  // The next box never answers, so rows still on show would have to be those of the box before.
  list.mockReturnValueOnce(new Promise(() => {}))
  await press(/완료함/)
  expect(rows()).toHaveLength(0)
})

test('a document number that the server sends as a number stands in the list and in the document', async () => {
  const document = { _id: '1', doc_no: 20260017, title: '도록 인쇄', drafter_name: '한지우' }
  const approvals: object = { list: async () => ({ items: [document] }), stats: async () => ({}), get: async () => document }
  standInApi({ approvals })
  await act(async () => render(<ApprovalsView ctx={createPluginContext(normalizeManifest(manifest))} />))
  await press(/도록 인쇄.*20260017/)
  screen.getByText('문서번호: 20260017')
})

test('what has gone out can be neither changed nor closed until it is answered, and a refusal gives it back', async () => {
  let answer = { refuse: (_reason: Error) => {} }
  // Keeps the refusal in reach, so that the form can be looked at before and after the server
  // answers.
  const create = vi.fn(() => new Promise<never>((_, refuse) => (answer = { refuse })))
  const templates = async () => ({ templates: [{ key: 'general', name: '일반 기안', fields: [] }] })
  standInApi({ approvals: { list: async () => ({ items: [] }), stats: async () => ({}), templates, create } })
  await act(async () => render(<ApprovalsView ctx={createPluginContext(normalizeManifest(manifest))} />))
  await press(/새 기안/)
  const title = () => screen.getByLabelText('제목')
  fireEvent.change(title(), { target: { value: '도록 인쇄' } })
  await press(/임시저장/)
  await act(async () => fireEvent.keyDown(window, { key: 'Escape' }))
  expect(create).toHaveBeenCalledOnce()
  expect(title().closest('[inert]')).not.toBeNull()

  await act(async () => answer.refuse(new Error('HTTP 500')))
  expect(title().closest('[inert]')).toBeNull()
  expect(title()).toHaveProperty('value', '도록 인쇄')
})

// Both forms open without a sentence and so share one draft key; the answer to the first must not
// clear what the second has written there.
test('what is typed after the view was left with a document on its way outlives the late answer', async () => {
  let answer = () => {}
  const create = () => new Promise<void>((resolve) => (answer = resolve))
  const templates = async () => ({ templates: [{ key: 'general', name: '일반 기안', fields: [] }] })
  standInApi({ approvals: { list: async () => ({ items: [] }), stats: async () => ({}), templates, create } })
  const title = () => screen.getByLabelText('제목')
  const openForm = async () => {
    const view = await act(async () => render(<ApprovalsView ctx={createPluginContext(normalizeManifest(manifest))} />))
    await press(/새 기안/)
    return view
  }
  const { unmount } = await openForm()
  fireEvent.change(title(), { target: { value: '도록 300부' } })
  await press(/임시저장/)
  unmount()
  await openForm()
  fireEvent.change(title(), { target: { value: '도록 500부' } })
  // Only the first form has saved, so this settles the request of the view that is gone.
  await act(async () => answer())
  expect(title()).toHaveProperty('value', '도록 500부')
})
