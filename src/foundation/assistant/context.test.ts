/*
 * Importing the context module is enough to subscribe it to user changes, so the first half calls
 * nothing from it directly and only announces a change.
 */
import { expect, test, vi } from 'vitest'
import { announceUserChange } from '~/foundation/store/user-change'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { setAiContext } from './context'

test('the next user finds nothing to ask about, and a host without an assistant is no failure', async () => {
  const set = vi.fn(async () => undefined)
  standInApi({ ai: { context: { set } } })
  announceUserChange()
  expect(set).toHaveBeenCalledWith(null)
  standInApi()
  await setAiContext(null)
})
