import { expect, it } from 'vitest'
import { connectionStatusText } from './connection-status'

it.each([
  ['connected', false, '온라인'],
  ['connecting', true, '서버 연결 중…'],
  ['connecting', false, '인터넷 연결 없음'],
  ['disconnected', true, '서버 연결 안 됨'],
  ['disconnected', false, '인터넷 연결 없음'],
] as const)('%s, with a network: %s', (state, online, text) => expect(connectionStatusText(state, online)).toBe(text))
