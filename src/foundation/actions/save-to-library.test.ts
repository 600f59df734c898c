/*
 * Tests for saving a file to the library through the host: the result, the toast the user sees and
 * the exact data handed over. The host's `create` is replaced in each test, and the toast is
 * mocked for all of them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { saveToLibrary } from './save-to-library'

vi.mock('~/foundation/toast/toast', () => ({ toast: vi.fn() }))
// The toast mock is shared, so calls from an earlier row could otherwise satisfy a later one.
beforeEach(() => vi.clearAllMocks())

/**
 * Has no `owned` on purpose: the first test expects it to be filled in as false, just as an empty
 * title becomes '제목 없음'.
 */
const file = { url: '/uploads/a.png', mime: 'image/png', size: 12 }

it.each([
  ['an item', async () => ({ id: '1' }), true, ['자료실에 저장됨', 'success']],
  ['nothing', async () => null, false, ['자료실에 저장하지 못했습니다.', 'error']],
  ['a failure', () => Promise.reject(new Error('용량 초과')), false, ['자료실 저장 실패: 용량 초과', 'error']],
])('reports what became of it when the host answers with %s', async (_, answer, saved, notice) => {
  standInApi({ inventory: { create: vi.fn(answer) } })
  expect(await saveToLibrary({ kind: 'image', title: '', file })).toBe(saved)
  expect(toast).toHaveBeenCalledWith(...notice, { title: '자료실' })
  expect(api.inventory?.create).toHaveBeenCalledWith({ kind: 'image', title: '제목 없음', file: { ...file, owned: false } })
})

it('leaves an upload to the library that was made for it', async () => {
  standInApi({ inventory: { create: vi.fn() } })
  await saveToLibrary({ kind: 'file', title: '견적서', file: { ...file, owned: true } })
  expect(api.inventory?.create).toHaveBeenCalledWith({ kind: 'file', title: '견적서', file: { ...file, owned: true } })
})

it('saves once for a double click, and anew at a later press', async () => {
  const create = vi.fn(async () => ({ id: '1' }))
  standInApi({ inventory: { create } })
  const save = () => saveToLibrary({ kind: 'image', title: '전경', file })
  // The second call starts before the first has settled, so both must share one request and get
  // its answer.
  expect(await Promise.all([save(), save()])).toEqual([true, true])
  expect(create).toHaveBeenCalledOnce()
  // The first request is done by now, so the same file is sent again.
  await save()
  expect(create).toHaveBeenCalledTimes(2)
})
