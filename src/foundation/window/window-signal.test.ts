/*
 * Plays several windows within one page: the signals under test use the module's own channel, and
 * `otherWindow` opens further channels of the same name. Messages take a moment, so results are
 * waited for.
 */
import { expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppSettings } from '~/platform/bridge/records'
import { otherWindow } from './testing/other-window'
import { createWindowSignal } from './window-signal'

const cardsChanged = createWindowSignal<{ cardId: string }>('cards-changed')
const listChanged = createWindowSignal('list-changed')

test("the user's other windows hear it, and nobody else's, nor the one that told it", async () => {
  useAppStore.setState({ settings: { user_tag: 'jiwoo' } as AppSettings })
  const heard: string[] = []
  const stop = cardsChanged.listen(({ cardId }) => heard.push(cardId))
  const own = otherWindow(cardsChanged, 'jiwoo')
  const lastUsers = otherWindow(cardsChanged, 'harin')

  cardsChanged.send({ cardId: 'told here' })
  listChanged.send()
  lastUsers.send({ cardId: "somebody else's" })
  otherWindow(listChanged, 'jiwoo').send()
  own.send({ cardId: 'told there' })
  // The whole list is compared, so a message from this window, another user or another signal
  // would fail it.
  await vi.waitFor(() => expect(heard).toEqual(['told there']))
  await vi.waitFor(() => expect(own.heard).toContainEqual({ cardId: 'told here' }))

  stop()
  const last = vi.fn()
  cardsChanged.listen(last)
  own.send({ cardId: 'told later' })
  // The new listener proves that the message arrived; only then does the unchanged `heard` show
  // that `stop` worked.
  await vi.waitFor(() => expect(last).toHaveBeenCalled())
  expect(heard).toEqual(['told there'])
})
