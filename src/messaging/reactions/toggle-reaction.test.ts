import { afterEach, describe, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageRecord, Reaction } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { reactorNames } from './MessageReactions'
import { toggleReaction } from './toggle-reaction'

/**
 * The count is taken from the tags, so the two agree: of('👍', 'lee', 'me') has a count of 2.
 */
const of = (emoji: string, ...user_tags: string[]): Reaction => ({ emoji, count: user_tags.length, user_tags })
const shown = () => useAppStore.getState().messages[0]?.reactions

/**
 * Replaces the store's whole list, so a second call stands for the message as it looks at the next
 * click.
 */
function messageWith(reactions: Reaction[], change: Partial<MessageRecord> = {}) {
  const message = createTemporaryMessage({ id: 'm1', pending: false, reactions, ...change }, null)
  useAppStore.setState({ messages: [message] })
  return message
}

afterEach(() => {
  clearToasts()
})

it.each([
  ['a new one comes last', [of('👍', 'lee')], '🎉', [of('👍', 'lee'), of('🎉', 'me')]],
  ['one more for an emoji in its place', [of('👍', 'lee'), of('🎉', 'lee')], '👍', [of('👍', 'lee', 'me'), of('🎉', 'lee')]],
  ['mine is taken back', [of('👍', 'me', 'lee'), of('🎉', 'lee')], '👍', [of('👍', 'lee'), of('🎉', 'lee')]],
  ['with its last reactor an emoji goes', [of('👍', 'me'), of('🎉', 'lee')], '👍', [of('🎉', 'lee')]],
])('shows at once what a click means, then what the server says: %s', async (_, before, emoji, expected) => {
  const fromServer = [of('🙏', 'kim')]
  standInApi({ reactToMessage: async () => ({ reactions: fromServer }) })
  const toggled = toggleReaction(messageWith(before), emoji, 'me')
  // Read before the await: toggleReaction writes its expected list synchronously, ahead of its
  // first await.
  expect(shown()).toEqual(expected)
  await toggled
  expect(shown()).toEqual(fromServer)
})

// The second click is answered first, with both emojis. The answer to the first click then arrives
// with 👍 alone and must be dropped, or 🎉 would vanish again.
it('goes by the answer to the last of several clicks, whichever comes first', async () => {
  const answers: ((reactions: Reaction[]) => void)[] = []
  standInApi({ reactToMessage: () => new Promise((resolve) => answers.push((reactions) => resolve({ reactions }))) })
  const first = toggleReaction(messageWith([]), '👍', 'me')
  const both = [of('👍', 'me'), of('🎉', 'me')]
  const second = toggleReaction(messageWith([of('👍', 'me')]), '🎉', 'me')
  answers[1]?.(both)
  await second
  answers[0]?.([of('👍', 'me')])
  await first
  expect(shown()).toEqual(both)
})

describe('a reaction that was pushed', () => {
  // The store is changed before the event goes out, because toggleReaction's listener only takes
  // note of the pushed list and does not write it to the store.
  const push = (...reactions: Reaction[]) => {
    useAppStore.getState().applyMessageReactions('m1', reactions)
    emit(api.onMessageReacted, { notification_id: 'm1', reactions })
  }

  it.each([
    ['an older answer', async () => ({ reactions: [of('👍', 'me')] })],
    ['a lost one', () => Promise.reject(new Error('HTTP 504'))],
  ])('stays, with what a colleague added, after %s', async (_, reactToMessage) => {
    standInApi({ reactToMessage })
    const toggled = toggleReaction(messageWith([]), '👍', 'me')
    // This push shows the click as done, so neither the older answer nor the 504 may change the
    // list or raise a toast. The next push adds a colleague's 🎉, which the answer does not know.
    push(of('👍', 'me'))
    push(of('👍', 'me'), of('🎉', 'lee'))
    await toggled
    expect(shown()).toEqual([of('👍', 'me'), of('🎉', 'lee')])
    expect(getToasts()).toEqual([])
  })

  it('says nothing of a later click', async () => {
    const answers: ((answer: Promise<object>) => void)[] = []
    standInApi({ reactToMessage: () => new Promise((resolve) => answers.push(resolve)) })
    // Three clicks on one emoji expect mine to be there, gone and there again. The push, which has
    // mine, settles only the first: the second expects the opposite, and the third is not the
    // earliest open one.
    const clicks = [[], [of('👍', 'me')], []].map((before) => toggleReaction(messageWith(before), '👍', 'me'))
    push(of('👍', 'me'), of('🎉', 'lee'))
    // The first two answers carry no list and change nothing. The third click is still open, so
    // its failure is reported, and the list falls back to the pushed one instead of the empty one
    // it started from.
    for (const answer of answers) answer(answer === answers[2] ? Promise.reject(new Error('Failed to fetch')) : Promise.resolve({}))
    await Promise.all(clicks)
    expect(shown()).toEqual([of('👍', 'me'), of('🎉', 'lee')])
    expect(getToasts()).toMatchObject([{ message: '반응 처리에 실패했습니다.' }])
  })
})

// The first two reasons share a toast because the pattern takes either the status code or the word
// "max" in any case. A reason that fits no pattern ends in the general error.
it.each([
  ['HTTP 409', 'warn', '이 메시지에는 더 이상 새 이모지를 추가할 수 없습니다.'],
  ['Max reactions reached', 'warn', '이 메시지에는 더 이상 새 이모지를 추가할 수 없습니다.'],
  ['채널 멤버만 할 수 있습니다.', 'warn', '이 대화의 참여자만 반응할 수 있습니다.'],
  ['Failed to fetch', 'error', '반응 처리에 실패했습니다.'],
])('takes the reaction back when the server says "%s"', async (reason, level, text) => {
  standInApi({ reactToMessage: () => Promise.reject(new Error(reason)) })
  await toggleReaction(messageWith([of('👍', 'me', 'lee')]), '👍', 'me')
  expect(shown()).toEqual([of('👍', 'me', 'lee')])
  expect(getToasts().at(-1)).toMatchObject({ level, message: text })
})

// A temporary or pending message returns silently; only the missing user raises a toast, which is
// why the last call is the one made with null.
it('asks the server for nothing while it does not know the message or the user', async () => {
  const reactToMessage = vi.fn()
  standInApi({ reactToMessage })
  await toggleReaction(messageWith([], { id: 'tmp_1' }), '👍', 'me')
  await toggleReaction(messageWith([], { pending: true }), '👍', 'me')
  await toggleReaction(messageWith([]), '👍', null)
  expect(shown()).toEqual([])
  expect(reactToMessage).not.toHaveBeenCalled()
  expect(getToasts().at(-1)?.message).toBe('로그인 후 반응할 수 있습니다.')
})

it('names eight people who reacted and counts the others', () => {
  const tags = ['kim', 'me', ...'abcdefgh']
  const kim = { user_tag: 'kim', display_name: '김서연', email: null, avatar_url: null }
  // Ten tags: eight are named and two counted. The user's own tag reads 나, and a tag without a
  // known person stands as it is.
  expect(reactorNames(tags, 'me', { kim })).toBe('김서연, 나, a, b, c, d, e, f 외 2명')
  expect(reactorNames(['me', 'kim'], 'me', { kim })).toBe('나, 김서연')
})
