import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { VaultEntryList } from './VaultEntryList'

afterEach(cleanup)

test('the entries of one folder do not stand under the next while that is loading', async () => {
  // Replaced by each list call, so it answers the latest request.
  let answer = (_title: string) => {}
  const list = () =>
    new Promise<{ items: { _id: string; title: string }[] }>((resolve) => {
      answer = (title) => resolve({ items: [{ _id: title, title }] })
    })
  standInApi({ password: { entries: { list } } })
  const inFolder = (folderId: string, refreshNonce = 0) => (
    <VaultEntryList {...{ folderId, refreshNonce }} scope="mine" selectedId={null} onSelect={() => {}} onCreate={() => {}} />
  )
  const { rerender } = render(inFolder('events'))
  await act(async () => answer('초대장'))
  // A new nonce starts another load that is left unanswered; the old count must survive it.
  rerender(inFolder('events', 1))
  expect(screen.getByText('1 항목')).toBeTruthy()

  rerender(inFolder('servers', 1))
  // The second folder has no answer yet, so the first one's count must be gone.
  expect(screen.queryByText('1 항목')).toBeNull()
  await act(async () => answer('공유기'))
  expect(screen.getByText('1 항목')).toBeTruthy()
})
