// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { clearToasts, getToasts, toast } from '~/foundation/toast/toast'
import { Refusal, useAction } from './use-action'

const notices = () => getToasts().map(({ message, count }) => (count > 1 ? `${message} ×${count}` : message))

// Toasts are kept outside the hook, so those of one test would otherwise show up in the next.
beforeEach(() => {
  clearToasts()
})

test('a second press before the next render runs nothing, while another row may run', async () => {
  const ends: (() => void)[] = []
  const { result } = renderHook(() => useAction((_id: string) => new Promise<void>((end) => ends.push(end)), { keyOf: (id) => id }))
  const runs: Promise<boolean>[] = []
  // All three run before React renders again, so only the `running` ref can stop the second 'a'.
  // It never reaches the work, which leaves `ends[0]` to 'a' and `ends[1]` to 'b'.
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
  // Throws synchronously, and only once. `run` calls the work inside an async function, so this
  // becomes a rejection like any other, and the second run succeeds.
  const work = vi.fn().mockImplementationOnce(() => {
    throw new Error('down')
  })
  const { result } = renderHook(() => useAction(work, options))
  expect(await act(() => result.current.run())).toBe(false)
  expect(result.current).toMatchObject({ error, isBusy: false })
  expect(notices()).toEqual(toasts)
  expect(await act(() => result.current.run())).toBe(true)
  expect(result.current.error).toBeUndefined()
})

test('a refusal is told in its own words, and goes like any failure', async () => {
  let name = ''
  const save = () => {
    if (!name) throw new Refusal('이름을 입력하세요', '새 부서')
  }
  const { result } = renderHook(() => useAction(save, { errorText: '저장 실패: ', errorTitle: '오류' }))
  await act(() => result.current.run())
  // Neither 저장 실패 nor 오류 appears, since a `Refusal` brings its own text and title.
  expect(getToasts()).toMatchObject([{ message: '이름을 입력하세요', title: '새 부서' }])
  name = '총무'
  await act(() => result.current.run())
  expect(getToasts()).toEqual([])
})

test('a failure that was made good takes its notice back, and no other', async () => {
  let isDown = true
  const work = (..._args: unknown[]) => {
    if (isDown) throw new Error('down')
  }
  // The toast raised here is still tied to its run, because `run` compares the toasts before and
  // after reporting the failure.
  const told = { onFailure: () => void toast('목록 실패', 'error') }
  const save = renderHook(() => useAction(work, { errorText: '저장 실패: ' })).result.current.run
  const create = renderHook(() => useAction(work, { errorText: '생성 실패: ' })).result.current.run
  const change = renderHook(() => useAction(work, { keyOf: (id) => String(id), ...told })).result.current.run
  // Has the one property by which `run` knows a click event and leaves it out of the arguments, so
  // `create(press)` and `create()` count as the same task.
  const press = { nativeEvent: {} }
  // `one` and `chosenAgain` are different objects for the same file, as when a user picks it
  // twice; `other` differs by name.
  const [one, chosenAgain, other] = ['a', 'a', 'b'].map((name) => new File([], name, { lastModified: 0 }))
  const runAll = (...runs: [run: typeof save, ...args: unknown[]][]) =>
    act(async () => {
      // One after another, because `save` and `create` have no `keyOf`: a second run during the
      // first would be turned away as busy.
      for (const [run, ...args] of runs) await run(...args)
    })

  await runAll([save, { title: 'a' }], [save, [one]], [create, press], [create], [change, 'x', 1], [change, 'y', 1])
  expect(notices()).toEqual(['저장 실패: down ×2', '생성 실패: down ×2', '목록 실패 ×2'])
  isDown = false
  await runAll([save, { status: 'done' }], [save, [other]], [create, press], [change, 'x', 2])
  // The successes of `save` had other arguments than its failures, so both failures stay. One
  // success of `create` clears its two, and `change` loses only the failure under 'x', though its
  // second argument is now 2 instead of 1.
  expect(notices()).toEqual(['저장 실패: down ×2', '목록 실패'])
  await runAll([save, { title: 'a' }], [save, [chosenAgain]], [change, 'y', 2])
  expect(notices()).toEqual([])
})
