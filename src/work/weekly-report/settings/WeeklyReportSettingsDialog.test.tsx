import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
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
  // Unmounting runs neither the cancel nor the save path, so the draft is kept and the second
  // dialog shows it. The close button below does go through cancel, which ends the draft, so the
  // third dialog starts from the default empty name.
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
  // Both team fields report the same failed load, hence two retry buttons. They are still there
  // after the registration.
  expect(screen.getAllByRole('button', { name: '다시 시도' })).toHaveLength(2)
  // Ends the draft, which by now holds the chosen team and would otherwise reach the next test.
  fireEvent.click(screen.getByRole('button', { name: '취소' }))
})

test('a channel, manager or team that was typed and not chosen stops the save', async () => {
  standInApi({ fetchChannels: async () => [sampleChannel('reports', { name: '주간보고' })], searchUsers: async () => [] })
  const onSave = vi.fn(async () => {})
  const settings = { ...defaultWeeklySettings, channelSlug: 'reports' }
  render(<WeeklyReportSettingsDialog ctx={sampleContext().ctx} settings={settings} onSave={onSave} onClose={vi.fn()} />)
  const save = () => fireEvent.click(screen.getByRole('button', { name: '저장' }))
  const fields = ['주간보고', '본인 팀을 선택하거나 검색하세요', '알림 받을 매니저를 선택/검색하세요', '내가 관리하는 팀을 선택/검색하세요']
  // The index makes each text different, from 채원0 to 채원3, so a warning left from the field before
  // cannot satisfy the search for this one.
  for (const [place, name] of fields.entries()) {
    const field = await screen.findByRole('button', { name })
    fireEvent.click(field)
    fireEvent.change(screen.getByRole('combobox', { name: /검색\.\.\.$/ }), { target: { value: `채원${place}` } })
    // The second click closes the list with nothing chosen, while the typed text stays noted and
    // has to block the save.
    fireEvent.click(field)
    save()
    await screen.findByText(`'채원${place}' 은(는) 선택되지 않았습니다. 목록에서 고르거나 검색어를 지우세요`)
    // The next opening empties the search.
    fireEvent.click(field)
    fireEvent.click(field)
  }
  expect(onSave).not.toHaveBeenCalled()
  save()
  await vi.waitFor(() => expect(onSave).toHaveBeenCalledWith(settings))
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
  // The user's 9 wins over the stored 17, while channel and team, untouched in the form, come from
  // the settings that arrived later.
  await vi.waitFor(() => expect(onSave).toHaveBeenCalledWith({ ...stored, deadlineHour: 9 }))
})
