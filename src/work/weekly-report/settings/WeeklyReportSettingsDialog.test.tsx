import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { defaultWeeklySettings } from '../storage/settings'
import { sampleContext } from '../testing/samples'
import { WeeklyReportSettingsDialog } from './WeeklyReportSettingsDialog'

test('what is typed outlives a closed dialog, and is dropped by "취소"', () => {
  standInApi({ fetchChannels: async () => [] })
  const open = () =>
    render(<WeeklyReportSettingsDialog ctx={sampleContext().ctx} settings={defaultWeeklySettings} onSave={vi.fn()} onClose={vi.fn()} />)
  const username = () => screen.getByRole('textbox', { name: /GitHub username/ })
  const first = open()
  fireEvent.change(username(), { target: { value: 'jiwoo-han' } })
  first.unmount()
  const second = open()
  expect(username()).toHaveProperty('value', 'jiwoo-han')
  fireEvent.click(screen.getByRole('button', { name: '취소' }))
  second.unmount()
  open()
  expect(username()).toHaveProperty('value', '')
})

test('settings that arrive late fill in only what the user has not', async () => {
  standInApi({ fetchChannels: async () => [] })
  const onSave = vi.fn(async () => {})
  const dialog = (settings = defaultWeeklySettings) => (
    <WeeklyReportSettingsDialog ctx={sampleContext().ctx} settings={settings} onSave={onSave} onClose={vi.fn()} />
  )
  const { rerender } = render(dialog())
  fireEvent.change(screen.getByRole('combobox', { name: '마감 시각' }), { target: { value: '9' } })
  const stored = { ...defaultWeeklySettings, channelSlug: 'reports', team: '개발', deadlineHour: 17 }
  rerender(dialog(stored))
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await vi.waitFor(() => expect(onSave).toHaveBeenCalledWith({ ...stored, deadlineHour: 9 }))
})
