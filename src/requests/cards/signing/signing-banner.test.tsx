import { fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { expect, test } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AckRequestCard } from '../notices/AckRequestCard'
import { PendingSignNoticesBanner } from './PendingSignNoticesBanner'

test('a notice that was signed from its card leaves the banner at once', async () => {
  // Stands for the server's memory. Both get and mine derive their answers from it, so once sign
  // has pushed 'a', its detail counts as signed and the pending list holds only 'b'.
  const signed: string[] = []
  const notice = (id: string) => ({ id, title: id, status: 'open' as const, signature_mode: 'simple', is_required: true })
  standInApi({
    ackRequests: {
      get: async (id: string) => ({ ...notice(id), my_ack: signed.includes(id) ? { content_valid: true } : null }),
      mine: async () => ({ items: ['a', 'b'].filter((id) => !signed.includes(id)).map(notice) }),
      sign: async (id: string) => void signed.push(id),
    },
  })
  render(
    <>
      <PendingSignNoticesBanner />
      <AckRequestCard ackRequest={{ request_id: 'a', title: 'a', status: 'open' }} />
    </>,
  )
  const banner = await screen.findByRole('region', { name: '서명이 필요한 공지' })
  expect(banner.textContent).toContain('공지 2건')
  fireEvent.click(await screen.findByRole('button', { name: '확인·서명' }))
  const dialog = await screen.findByRole('dialog')
  const sign = within(dialog).getByRole<HTMLButtonElement>('button', { name: '확인했습니다 · 서명' })
  // No scrolling is simulated: without layout the heights are 0, nothing is hidden, and the text
  // counts as read to its end.
  await waitFor(() => expect(sign.disabled).toBe(false))
  fireEvent.click(sign)
  await screen.findByText('완료')
  // The wait is far shorter than the 30 seconds between polls, so the count can only fall in time
  // through noticeChanged.
  await waitFor(() => expect(banner.textContent).toContain('공지 1건'))
})

test('a press on a notice that was never read, and can’t be read now, says so', async () => {
  standInApi({ ackRequests: { get: () => Promise.reject(new Error('연결 없음')) } })
  render(<AckRequestCard ackRequest={{ request_id: 'a', title: 'a', status: 'open' }} />)
  fireEvent.click(screen.getByRole('button', { name: /^확인 현황/ }))
  // toMatchObject also compares the length of an array, so a second toast would fail this.
  await waitFor(() => expect(getToasts()).toMatchObject([{ message: '연결 없음', level: 'error' }]))
})
