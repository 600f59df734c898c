/*
 * Checks that `shareSecret` asks again before the second grant, by locking the vault during the
 * first.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readVaultEntry } from '~/platform/bridge/tool-records/passwords'
import { SharingStoppedError, shareSecret } from './share-secret'

test('a vault that is locked on the way ends the sharing, and no card is handed over', async () => {
  let isOpen = true
  const share = vi.fn(async () => {
    isOpen = false
  })
  standInApi({ password: { entries: { share } } })
  // Cipher version 1 needs no item key, so a null `privateKey` is enough here.
  const entry = readVaultEntry({ _id: 'wifi', cipherVersion: 1 })
  if (!entry) throw new Error('unreadable')
  const recipients = [{ user_tag: 'ara' }, { user_tag: 'bom' }]
  const sharing = shareSecret({ entry, recipients, level: 'use', privateKey: null, onProgress: () => undefined, isWanted: () => isOpen })
  await expect(sharing).rejects.toThrow(SharingStoppedError)
  // `ara` was granted access before the lock; `bom` never gets a call.
  expect(share).toHaveBeenCalledOnce()
})
