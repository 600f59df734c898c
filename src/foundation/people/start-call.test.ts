import { expect, test, vi } from 'vitest'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { callBegun, startGroupCall } from './start-call'

vi.mock('~/foundation/kit/dialogs/prompts', () => ({ askConfirmation: vi.fn() }))

// The columns are: busy, the answer to the prompt, and the result. The last row would refuse if
// asked, so its true shows that nobody was asked.
test.each([
  ['in a call stays there', true, false, false],
  ['in a call leaves it for the next', true, true, true],
  ['in no call is not asked', false, false, true],
])('whoever is %s', async (_who, busy, agrees, isCalling) => {
  const openWindow = vi.fn()
  standInApi({ voiceCall: { isBusy: async () => ({ busy }), openWindow } })
  const tellOthers = vi.spyOn(callBegun, 'send').mockReset()
  vi.mocked(askConfirmation).mockResolvedValue(agrees)
  expect(await startGroupCall({ invitees: [{ user_tag: 'lee' }] })).toBe(isCalling)
  expect(openWindow).toHaveBeenCalledTimes(Number(isCalling))
  // The call before learns which one begins.
  expect(tellOthers.mock.calls).toEqual(openWindow.mock.calls.map(([{ room_id }]) => [{ room_id, askedAt: expect.any(Number) }]))
})
