import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { defaultWeeklySettings } from '../storage/settings'
import { sampleContext } from '../testing/samples'
import { WeeklyReportSettingsDialog } from './WeeklyReportSettingsDialog'

test('what is typed outlives the page, and ends with the dialog', () => {
  standInApi({ fetchChannels: async () => [] })
  const open = () =>
    render(<WeeklyReportSettingsDialog ctx={sampleContext().ctx} settings={defaultWeeklySettings} onSave={vi.fn()} onClose={vi.fn()} />)
  const username = () => screen.getByRole('textbox', { name: /GitHub username/ })
  const first = open()
  fireEvent.change(username(), { target: { value: 'jiwoo-han' } })
  first.unmount()
  const second = open()
  expect(username()).toHaveProperty('value', 'jiwoo-han')
  fireEvent.click(screen.getByRole('button', { name: '닫기' }))
  second.unmount()
  open()
  expect(username()).toHaveProperty('value', '')
})

test('without the list of teams one can still be registered and chosen', async () => {
  standInApi({ fetchChannels: async () => [] })
  const { ctx, shared } = sampleContext()
  shared.list.mockRejectedValue(new Error('점검 중'))
  render(<WeeklyReportSettingsDialog ctx={ctx} settings={defaultWeeklySettings} onSave={vi.fn()} onClose={vi.fn()} />)
  fireEvent.click(await screen.findByRole('button', { name: '본인 팀을 선택하거나 검색하세요' }))
  fireEvent.change(screen.getByRole('combobox', { name: '팀 이름 검색...' }), { target: { value: '현장' } })
  fireEvent.click(screen.getByText('"현장" 팀 등록/추가하기'))
  await screen.findByRole('button', { name: '현장' })
  expect(screen.getAllByRole('button', { name: '다시 시도' })).toHaveLength(2)
  fireEvent.click(screen.getByRole('button', { name: '취소' }))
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
