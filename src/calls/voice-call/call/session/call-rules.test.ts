/*
 * Checks the plain functions around a call with literal input: reading the window's hash, keeping
 * the participant views, naming a call for the history and explaining a start error.
 */
import { expect, test } from 'vitest'
import { readCallParameters } from './call-parameters'
import { callName, withoutUnheard, withRoster, withView } from './participant-views'
import { startErrorText } from './start-error'

test('a window is opened for a room, as its host or as a guest', () => {
  const shown = (query: object) => readCallParameters(`#voice-call-active?${new URLSearchParams({ ...query })}`)
  // Without a role the window is the host's. Names are matched to invitees by position, and an
  // empty one becomes undefined, which toEqual treats like a missing key.
  expect(shown({ room_id: 'r', channel_slug: '', invitees: '["a","b"]', invitee_names: '["","나"]' })).toEqual({
    room_id: 'r',
    is_host: true,
    channel_slug: undefined,
    invitees: [{ user_tag: 'a' }, { user_tag: 'b', display_name: '나' }],
    host_name: undefined,
  })
  expect(shown({ room_id: 'r', role: 'guest', host_tag: 'harin.park', invitees: '["a"]' })).toMatchObject({
    is_host: false,
    invitees: [],
    host_name: 'harin.park',
  })
  // A list that cannot be parsed reads as empty, and the call can still open.
  expect(shown({ room_id: 'r', invitees: '{broken' })?.invitees).toEqual([])
  expect(shown({ role: 'host' })).toBeUndefined()
})

test('who leaves unheard loses the tile; who was heard stays until the link ends', () => {
  const entry = (user_tag: string) => ({ user_tag, device_id: 'd', display_name: '', joined_at: '' })
  let views = withRoster(new Map(), [entry('heard'), entry('unheard'), entry('stays')])
  views = withView(views, 'heard#d', { entry: entry('heard'), state: 'connected', stream: {} as MediaStream })
  // Both 'heard' and 'unheard' are missing from the new roster, but only 'heard' was given a
  // stream and a connected state, so its view survives.
  views = withoutUnheard(withRoster(views, [entry('stays')]), [entry('stays')])
  expect([...views.keys()]).toEqual(['heard#d', 'stays#d'])
  expect(views.get('heard#d')?.state).toBe('connected')
})

// The first name stands for all, followed by how many others there are: three names give 2.
// Without names the fallback is used.
test.each([
  [['박하린', '한지우', '이도윤'], '박하린 외 2명'],
  [['박하린'], '박하린'],
  [[], '이도윤'],
])('the history names %j "%s"', (names, name) => expect(callName(names, '이도윤')).toBe(name))

// A reason that is not recognised is shown as it came, after the general text.
test.each([
  ['mic/ice: Permission denied', /^마이크 권한이 필요합니다\.\n시스템 설정/],
  ['mic/ice: Requested device not found', /^마이크 장치를 찾을 수 없거나/],
  ['NotReadableError', /^마이크 장치를 찾을 수 없거나/],
  ['timeout', /^통화 시작 실패: timeout$/],
])('"%s" is explained', (reason, text) => expect(startErrorText(reason)).toMatch(text))
