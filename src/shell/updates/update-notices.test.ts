// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from 'vitest'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import type { RendererOtaEvent, UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { followScreenUpdates } from '~/shell/live-update/screen-update-notices'
import { followUpdates } from './update-notices'

const tellUpdate = (state: UpdateState) => emit(api.update?.onEvent, state)
const tellScreens = (event: RendererOtaEvent) => emit(api.rendererOta?.onEvent, event)
const applyNow = vi.fn(async () => true)

beforeEach(() => {
  clearToasts()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  standInApi({ update: {}, rendererOta: { applyNow } })
})

const shown = () => getToasts().map(({ title, message }) => `${title ?? ''}: ${message}`)
/**
 * The byte counts agree with the percentage: 11 gives 112,640 of 1,024,000 bytes, which reads as
 * 110 KB of 1000 KB.
 */
const progress = (percent: number): UpdateState => ({ kind: 'progress', percent, transferred: percent * 10_240, total: 1_024_000 })

test('a download is one notice, and the next one another', () => {
  const stop = followUpdates(() => {})
  tellUpdate(progress(10))
  const [first] = getToasts()
  // The percentage is the one already shown, so this step rewrites nothing; the 11 after it does.
  tellUpdate(progress(10))
  tellUpdate(progress(11))
  expect(shown()).toEqual(['업데이트 다운로드 중: 11% (110 KB / 1000 KB)'])
  // The same id shows that the open notice was rewritten and not replaced by another.
  expect(getToasts()[0]?.id).toBe(first?.id)
  tellUpdate({ kind: 'downloaded', version: '0.2.0' })
  expect(shown()).toEqual([])
  // This repeats the last percentage shown, yet a notice must open: whether one is open is asked
  // before the percentages are compared.
  tellUpdate(progress(11))
  expect(shown()).toHaveLength(1)
  stop()
  expect(shown()).toEqual([])
})

test('an older application, which tells nothing of updates, has no notices of them', () => {
  standInApi()
  for (const stop of [followUpdates(() => {}), followScreenUpdates()]) stop()
  expect(shown()).toEqual([])
})

test('only the last failure is shown, and its details can be asked for', () => {
  const showDetails = vi.fn()
  followUpdates(showDetails)
  tellUpdate({ kind: 'error', message: 'first' })
  tellUpdate({ kind: 'error', message: 'second' })
  const [notice, ...others] = getToasts()
  notice?.action?.onClick()
  expect(others).toEqual([])
  // Both failures have the same text, so only the count and the details handed over tell that the
  // second took the place of the first.
  expect([notice?.count, showDetails.mock.lastCall]).toEqual([1, [{ kind: 'error', message: 'second' }]])
})

test('newer screens: a download rewritten in place, then only the newest offer', async () => {
  followScreenUpdates()
  tellScreens({ event: 'download-progress', doneBytes: 1 })
  expect(shown()).toEqual([])
  tellScreens({ event: 'download-start', totalBytes: 4_194_304 })
  // 5,242,880 of 4,194,304 bytes would be 125%; the percentage stops at 100, while the sizes stay
  // as told.
  tellScreens({ event: 'download-progress', doneBytes: 5_242_880, totalBytes: 4_194_304, doneFiles: 3, totalFiles: 4 })
  expect(shown()).toEqual(['업데이트 다운로드 중…: 100% · 5.0/4.0MB (3/4파일)'])
  // Numbers left out count as zero; those of the step before are not kept.
  tellScreens({ event: 'download-progress' })
  expect(shown()).toEqual(['업데이트 다운로드 중…: 0% · 0.0/0.0MB (0/0파일)'])

  tellScreens({ event: 'ready' })
  tellScreens({ event: 'ready', note: '빠른 검색' })
  expect(shown()).toEqual([expect.stringMatching(/^업데이트가 준비됐어요: 빠른 검색\n적용하면/)])

  applyNow.mockResolvedValueOnce(false)
  getToasts()[0]?.action?.onClick()
  // The click gives nothing to wait for, so the answer `false` is awaited through the notice it
  // leads to.
  await vi.waitFor(() => expect(shown().at(-1)).toContain('적용에 실패했습니다'))

  tellScreens({ event: 'applying' })
  expect(shown().join()).not.toContain('업데이트가 준비됐어요')
})
