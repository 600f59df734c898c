/*
 * Follows one bug report through the real About dialog: a first attempt that fails, closing,
 * reopening, a second attempt that succeeds, and the way back. Only the host calls are stood in
 * for, so draft, toasts, store and breadcrumbs work together as in the program.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AboutDialog } from './AboutDialog'
import { addBreadcrumb } from './breadcrumbs'

const diagnostics = { app_version: '0.1.0', platform: 'linux', recent_logs: ['[ws] open'], settings_redacted: { theme: 'light' } }

test('a report that failed can be sent again, also after Escape, and closing it leads back to the dialog', async () => {
  const submit = vi.fn(async (_report: object) => ({ id: 'report-0123456789' }))
  // Applies to the first call only; the second falls through to the implementation above and
  // returns the id.
  submit.mockRejectedValueOnce(new Error('서버가 쉬고 있습니다'))
  standInApi({ getAppInfo: async () => ({}), diagnostics: { collect: async () => diagnostics, submit } })
  const onClose = vi.fn()
  useAppStore.setState({ connection: 'connected', currentChannel: 'lunch' })
  addBreadcrumb('ws', 'state:connected')
  render(<AboutDialog open onClose={onClose} />)
  // The asynchronous `act` lets promises started by the click, such as a submission, settle before
  // the next expectation.
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })))
  await press('버그 / 피드백 신고')
  const field = screen.getByRole('textbox')
  // Two spaces are no text once trimmed, so sending stays disabled.
  fireEvent.change(field, { target: { value: '  ' } })
  expect(screen.getByRole('button', { name: '전송' })).toHaveProperty('disabled', true)

  fireEvent.change(field, { target: { value: ' 창이 안 열려요 ' } })
  await press('전송')
  expect(getToasts().at(-1)?.message).toBe('신고 전송 실패: 서버가 쉬고 있습니다')
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(screen.queryByRole('textbox')).toBeNull()
  await press('버그 / 피드백 신고')
  screen.getByText('저장하지 않은 변경이 있습니다')
  // Nothing is typed again: the words come from the kept draft.
  await press('전송')
  expect(submit.mock.lastCall?.[0]).toMatchObject({
    user_message: '창이 안 열려요',
    category: 'other',
    recent_logs: ['[ws] open'],
    breadcrumbs: [{ kind: 'ws', label: 'state:connected' }],
    context: { ws_state: 'connected', current_channel: 'lunch', settings_redacted: { theme: 'light' } },
  })
  // The last eight characters of `report-0123456789`.
  expect(screen.getByText('참조 #23456789')).toBeTruthy()

  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(screen.queryByText(/^참조/)).toBeNull()
  // Escape was pressed twice, and both times it closed only the report.
  expect(onClose).not.toHaveBeenCalled()
})
