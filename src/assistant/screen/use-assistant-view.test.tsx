/*
 * Follows one mail through the hook, from a failed load to a refused question and then a
 * successful retry. The heading has to appear despite the failure, and the retry has to reach both
 * the caller and the shown view.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { AiContext } from '~/foundation/assistant/context'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAssistantView } from './assistant-view'

const mail = { accountId: 'm1', folder: 'INBOX', uid: 7, subject: '납기', fromName: null, fromAddr: null, date: null }
const context: AiContext = { kind: 'mail', mail }

test('a mail that could not be loaded is loaded again for a question, and without it nothing is asked', async () => {
  // `get` reads this flag at each call, so changing it later lets the retry succeed without
  // rendering the hook anew.
  let isThere = false
  const get = async () => {
    if (isThere) return { uid: 7, text: '3주' }
    throw new Error('끊김')
  }
  standInApi({ mail: { accounts: { list: async () => [] }, message: { get } } })
  const { result } = renderHook(() => useAssistantView(context))
  await waitFor(() => expect(result.current.view).toMatchObject({ title: '납기', subtitle: 'INBOX' }))
  await expect(result.current.viewToAsk()).rejects.toThrow('메일을 불러오지 못해')
  isThere = true
  await act(async () => expect(await result.current.viewToAsk()).toMatchObject({ loaded: { mailSystem: expect.stringContaining('3주') } }))
  // The view changes here only because `viewToAsk` stores what it loaded, as the context stayed
  // the same.
  expect(result.current.view).toHaveProperty('loaded')
})
