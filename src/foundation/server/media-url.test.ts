import { expect, it } from 'vitest'
import { withMediaToken } from './media-url'

it.each([
  ['/uploads/a.png', 'https://chat.kr/uploads/a.png?token=t%2F1'],
  ['/uploads/a.png?w=2', 'https://chat.kr/uploads/a.png?w=2&token=t%2F1'],
  ['https://else.kr/a.png', 'https://else.kr/a.png'],
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  ['blob:https://chat.kr/1', 'blob:https://chat.kr/1'],
  ['', ''],
  [null, ''],
])('loads %j from %j', (path, address) => {
  expect(withMediaToken(path, 'https://chat.kr/', 't/1')).toBe(address)
})

it.each(['@else.kr/x', '.else.kr/x', ':9999/x', '//else.kr/x', '\\\\else.kr/x', 'httpelse.kr/x'])(
  'sends the token to no other host for the path %j',
  (path) => {
    const address = new URL(withMediaToken(path, 'https://chat.kr', 'secret'))
    expect(address.host).toBe('chat.kr')
  },
)

it('adds no token without a server or a token', () => {
  expect(withMediaToken('//else.kr/x', '', 'secret')).not.toContain('secret')
  expect(withMediaToken('/a.png', 'https://chat.kr', '')).toBe('https://chat.kr/a.png')
})
