// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { toast } from '~/foundation/toast/toast'
import { useAction } from './use-action'

vi.mock('~/foundation/toast/toast', () => ({ toast: vi.fn() }))

test('a second press before the next render runs nothing, while another row may run', async () => {
  const ends: (() => void)[] = []
  const { result } = renderHook(() => useAction((_id: string) => new Promise<void>((end) => ends.push(end)), { keyOf: (id) => id }))
  const runs: Promise<boolean>[] = []
  act(() => void runs.push(...['a', 'a', 'b'].map((id) => result.current.run(id))))
  expect(result.current.busyKeys).toEqual(['a', 'b'])
  await act(async () => ends[0]?.())
  expect(result.current).toMatchObject({ isBusy: true, busyKeys: ['b'] })
  await act(async () => ends[1]?.())
  expect(await Promise.all(runs)).toEqual([true, false, true])
})

test.each([
  [{ errorText: '저장 실패: ' }, '저장 실패: down', ['저장 실패: down']],
  [{ errorText: () => '안 됩니다', inline: true }, '안 됩니다', []],
])('a failure is told once, frees the action, and is forgotten by the next run', async (options, error, toasts) => {
  vi.mocked(toast).mockClear()
  const work = vi.fn().mockImplementationOnce(() => {
    throw new Error('down')
  })
  const { result } = renderHook(() => useAction(work, options))
  expect(await act(() => result.current.run())).toBe(false)
  expect(result.current).toMatchObject({ error, isBusy: false })
  expect(vi.mocked(toast).mock.calls.map(([text]) => text)).toEqual(toasts)
  expect(await act(() => result.current.run())).toBe(true)
  expect(result.current.error).toBeUndefined()
})
