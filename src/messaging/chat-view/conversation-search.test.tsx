/*
 * Follows one search through a changing list of messages: the match it stands on is kept by
 * message and place, so its number shifts as pages come and go.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { useConversationSearch } from './conversation-search'

const message = (id: string, body: string) => sampleMessage({ id, body })

it('stands on the same match when an older page brings others before it', () => {
  const loaded = [message('m3', '포스터 셋, 포스터 넷'), message('m4', '포스터 다섯')]
  const { result, rerender } = renderHook((messages) => useConversationSearch('design', messages), { initialProps: loaded })
  act(() => result.current.setQuery('포스터'))
  expect(result.current).toMatchObject({ active: 0, total: 3 })
  rerender([message('m1', '포스터 하나'), message('m2', '그리고'), ...loaded])
  expect(result.current).toMatchObject({ active: 1, total: 4 })
  act(() => result.current.move(-1))
  // From 1 of 4 the first step back gives 0, the second wraps to 3, the match in m4.
  act(() => result.current.move(-1))
  expect(result.current.active).toBe(3)
  // Without m4 the current match is gone; a step back then counts from 0 and wraps to 1, the last
  // of two.
  rerender(loaded.slice(0, 1))
  expect(result.current).toMatchObject({ active: -1, total: 2 })
  act(() => result.current.move(-1))
  expect(result.current.active).toBe(1)
})
