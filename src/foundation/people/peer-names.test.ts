/*
 * Checks that names kept in local storage for direct-message peers are gone once a change of user
 * is announced.
 */
import { expect, test } from 'vitest'
import { announceUserChange } from '~/foundation/store/user-change'
import { cachedPeerName } from './peer-names'

test('the next user finds none of the names that were kept for the one before', () => {
  localStorage.setItem('parlora.dm.peerNames', '{"lee":"잔소리꾼"}')
  expect(cachedPeerName('lee')).toBe('잔소리꾼')
  announceUserChange()
  expect(cachedPeerName('lee')).toBeNull()
})
