/*
 * Runs a table of queries through `readMainWindowRoute` and compares the whole route. The rows
 * also fix the order of precedence: an account wins over 'mail-ai'.
 */
import { expect, it } from 'vitest'
import { readMainWindowRoute } from './main-route'

// A missing label falls back to the session's id, an empty one stays empty. A missing 'mail-uid'
// becomes 0, as `Number('')` does.
it.each([
  ['ssh-session=s1', { kind: 'ssh', sessionId: 's1', label: 's1' }],
  ['ssh-session=s1&label=', { kind: 'ssh', sessionId: 's1', label: '' }],
  ['capture-overlay=1&display=d', { kind: 'capture-overlay', displayId: 'd', sessionId: '' }],
  ['capture-overlay=yes', null],
  ['mail-acc=a&mail-ai=1', { kind: 'mail-msg', accountId: 'a', folder: 'INBOX', uid: 0, label: '' }],
  ['mail-acc=a&mail-folder=Sent&mail-uid=12&label=안녕', { kind: 'mail-msg', accountId: 'a', folder: 'Sent', uid: 12, label: '안녕' }],
  ['mail-ai=1', { kind: 'mail-ai' }],
  ['ssh-session=&display=1', null],
])('reads what the main window is for from "%s"', (query, route) => {
  expect(readMainWindowRoute(`https://talk.example/web/?${query}#x`)).toEqual(route)
})
