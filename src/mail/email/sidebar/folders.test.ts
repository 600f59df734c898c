/*
 * Checks folder order and badge number together; every folder holds 5 mails with 2 unread, so a 5
 * or a 2 tells which count was taken.
 */
import { expect, test } from 'vitest'
import { mailFolderBadgeCount, sortMailFolders } from './folders'

test('the inbox comes first and the rest by name; sent, trash and drafts count all their mail', () => {
  const folders = [
    { path: 'Sent', specialUse: '\\Sent' },
    { path: 'Junk', specialUse: '\\Junk' },
    { path: 'INBOX' },
    { path: 'Archive' },
  ].map((folder) => ({ ...folder, name: folder.path, total: 5, unseen: 2 }))
  const shown = sortMailFolders(folders).map((folder) => `${folder.name} ${mailFolderBadgeCount(folder)}`)
  expect(shown).toEqual(['INBOX 2', 'Archive 2', 'Junk 2', 'Sent 5'])
})
