import { act, cleanup, fireEvent, screen, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { getToasts } from '~/foundation/toast/toast'
import type { AppSettings } from '~/platform/bridge/records'
import { openPage, standInHost } from '../testing/stand-in-host'
import { GeneralSettings } from './GeneralSettings'

const settings = () => useAppStore.getState().settings
const control = (name: string) => screen.getByRole('switch', { name })
/**
 * Advancing by 0 ms still lets promise callbacks run, and act applies the state updates they
 * cause.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const press = async (element: HTMLElement) => {
  fireEvent.click(element)
  await pass(0)
}
const lastToast = () => getToasts().at(-1)?.message

const model = { available: true, size_bytes: 300 * 1024 ** 2 }
const engine = { available: true, gpu: true, models: [] }
/**
 * Read when the page calls the host, so a test that wants other answers has to replace it before
 * open.
 */
let host: { status: object | undefined; engine: object | undefined }

/** The page on a host that answers as `host` says. */
async function open(given?: Partial<AppSettings>) {
  // The analysis setting loads as on, and every attempt to change it is rejected.
  const save = standInHost({
    routing: { getAnalysisPref: async () => true, setAnalysisPref: async () => Promise.reject(new Error('연결 없음')) },
    webllmModels: { status: async () => host.status },
    webllm: { available: async () => host.engine },
    zoom: { setFactor: vi.fn() },
  })
  openPage(<GeneralSettings />, given)
  await pass(0)
  return save
}

beforeEach(() => {
  // Installed before the page renders, so that timers it starts are fake from the beginning.
  vi.useFakeTimers()
  localStorage.clear()
  // The tests find controls by their Korean labels, so the language is fixed again once the
  // storage has been cleared.
  localStorage.setItem('relay-desk.locale', 'ko')
  host = { status: model, engine }
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('saves one field and says so for a moment', async () => {
  const save = await open()
  await press(control('빠른 파서 사용'))
  // Comparing the whole list of calls also catches a second save or an extra field.
  expect(save.mock.calls).toEqual([[{ calendar_quick_parser_enabled: false }]])
  expect(control('빠른 파서 사용')).toHaveProperty('checked', false)
  await pass(500)
  expect(screen.getAllByText('저장됨')).toHaveLength(1)
  // The mark is still there 500 ms after the save and has to be gone by 700 ms.
  await pass(200)
  expect(screen.queryByText('저장됨')).toBeNull()
})

it('shows the old value and no word of saving when that failed', async () => {
  const save = await open()
  save.mockRejectedValueOnce(new Error('연결 없음'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await press(control('빠른 파서 사용'))
  expect(control('빠른 파서 사용')).toHaveProperty('checked', true)
  expect(screen.queryByText('저장됨')).toBeNull()
})

it('takes the analysis of messages back when the server refuses, and tells why', async () => {
  await open()
  await press(control('내 메시지 자동 분석 사용'))
  // The switch goes off at once and is back on when the refusal arrives.
  expect(control('내 메시지 자동 분석 사용')).toHaveProperty('checked', true)
  expect(lastToast()).toBe('자동 분석 설정 저장 실패: 연결 없음')
})

it('keeps the scale between its limits, and writes down the usual one too', async () => {
  await open()
  // Starts just below the limit of 3, so that two presses have to stop there and not pass it.
  act(() => useAppStore.getState().setZoomFactor(2.95))
  await press(screen.getByRole('button', { name: '+' }))
  await press(screen.getByRole('button', { name: '+' }))
  expect([useAppStore.getState().zoomFactor, localStorage.getItem('parlora:zoom-factor')]).toEqual([3, '3.00'])
  await press(screen.getByRole('button', { name: '기본값' }))
  expect([useAppStore.getState().zoomFactor, localStorage.getItem('parlora:zoom-factor')]).toEqual([1, '1.00'])
})

it('saves the name of a room when its field is left, and nothing when it is unchanged', async () => {
  const save = await open({ display_mode: 'display', room_label: '3층' })
  const field = screen.getByRole('textbox', { name: '회의실 이름' })
  fireEvent.blur(field)
  expect(save).not.toHaveBeenCalled()
  // Spaces alone count as no name, which is saved as null and not as an empty text.
  fireEvent.change(field, { target: { value: '  ' } })
  fireEvent.blur(field)
  await pass(0)
  expect(save.mock.calls).toEqual([[{ room_label: null }]])
})

it('leaves the name of a room in its field when it could not be saved, says so, and tries again', async () => {
  const save = await open({ display_mode: 'display' })
  // Only the first save fails, so the second blur can succeed with the same text.
  save.mockRejectedValueOnce(new Error('연결 없음'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const field = screen.getByRole('textbox', { name: '회의실 이름' })
  fireEvent.change(field, { target: { value: '3층 회의실' } })
  fireEvent.blur(field)
  await pass(0)
  expect(field).toHaveProperty('value', '3층 회의실')
  // getByText throws when nothing matches, so this line is a check in itself.
  screen.getByText('저장하지 못했습니다')
  // The text still differs from the stored name, so leaving the field again sends it again.
  fireEvent.blur(field)
  await pass(0)
  expect(settings()?.room_label).toBe('3층 회의실')
  expect(screen.queryByText('저장하지 못했습니다')).toBeNull()
})

it('tells two channels of one name apart before one of them goes up on the wall', async () => {
  await open({ display_mode: 'display' })
  act(() => useAppStore.setState({ channels: ['all', 'leads'].map((slug) => sampleChannel(slug, { name: '조직개편 TF' })) }))
  const options = within(screen.getByRole('combobox', { name: '표시할 채널' })).getAllByRole('option')
  // The first option is skipped because it is neither of the two channels.
  expect(options.slice(1).map(({ textContent }) => textContent)).toEqual(['조직개편 TF (all)', '조직개편 TF (leads)'])
})

it('has one screen for a room: signage ends the display', async () => {
  await open({ display_mode: 'display' })
  await press(control('사이니지 모드'))
  expect(settings()?.display_mode).toBe('signage')
  expect(control('디스플레이 모드')).toHaveProperty('checked', false)
})

it('turns the AI parser on after its notice was read', async () => {
  // Enabled but not acknowledged, a state that the switch has to show as off.
  const save = await open({ calendar_ai_parser_enabled: true })
  screen.getByText('서버 모델 준비됨 · 300.0MB')
  const parser = control('AI 파서 사용')
  expect(parser).toHaveProperty('checked', false)
  await press(parser)
  // The first press only opens the notice; the save waits for the confirm button.
  expect(save).not.toHaveBeenCalled()
  await press(screen.getByRole('button', { name: '확인하고 켜기' }))
  expect(save.mock.calls).toEqual([[{ calendar_ai_parser_enabled: true, calendar_ai_parser_memory_acknowledged: true }]])
  expect(parser).toHaveProperty('checked', true)
  expect(screen.queryByText('온디바이스 모델 로딩 안내')).toBeNull()
})

it.each([
  ['no model on the server', { status: { available: false }, engine }, '서버에 Qwen 0.5B 일정 파서 모델이 아직 준비되지 않았습니다.'],
  ['no GPU here', { status: model, engine: { ...engine, gpu: false } }, '이 PC에서 WebGPU를 사용할 수 없어 AI 파서를 켤 수 없습니다.'],
])('leaves the AI parser off with %s', async (_case, answers, reason) => {
  host = answers
  // Already acknowledged, so the press skips the notice and goes straight to the search for an
  // obstacle.
  const save = await open({ calendar_ai_parser_memory_acknowledged: true })
  await press(control('AI 파서 사용'))
  expect(lastToast()).toBe(reason)
  expect(save).not.toHaveBeenCalled()
})
