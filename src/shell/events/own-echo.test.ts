/*
 * Checks how an arriving message is matched against the rows already held. A table pairs a message
 * and its rows with the expected verdict, and most refusals vary a single field of a pair that
 * would otherwise match, so a failing case points at one condition.
 */
import { expect, it } from 'vitest'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { type Echo, findOwnEcho } from './own-echo'

const me = { type: 'user', id: 'jiwoo' } as const
/**
 * Sender, text and channel agree with the echo below; only the id and the pending mark set the two
 * apart.
 */
const sending = sampleMessage({ id: 'tmp_1', sender: me, pending: true })
/**
 * A direct message has no channel, so the person it is addressed to must tell conversations apart.
 */
const sendingDirect = { ...sending, channel_slug: null, target_users: ['minjun'] }
const echo = sampleMessage({ id: 's1', sender: me })

const known: Echo = { kind: 'known', rowId: 'tmp_1' }
const none: Echo = { kind: 'none' }

// Rows are listed newest first, as the search expects. Of the equal queued rows tmp_2 and tmp_1,
// the last one, tmp_1, is therefore the older and the one to be echoed first.
it.each<[string, MessageRecord, MessageRecord[], Echo]>([
  ['while my row is still being sent', echo, [sending], known],
  ['after my row took the server id', echo, [{ ...sending, id: 's1', pending: false }], { kind: 'known', rowId: 's1' }],
  ['of a row that waited in the offline queue', echo, [{ ...sending, queued: true }], { kind: 'queued', temporaryId: 'tmp_1' }],
  [
    'of the older of two equal queued rows',
    echo,
    [
      { ...sending, id: 'tmp_2', queued: true },
      { ...sending, queued: true },
    ],
    { kind: 'queued', temporaryId: 'tmp_1' },
  ],
  ['from my other device', echo, [], none],
  ['with another text', { ...echo, body: '아니요' }, [sending], none],
  ['in another channel', { ...echo, channel_slug: 'lunch' }, [sending], none],
  ['to the same person', { ...echo, channel_slug: null, target_users: ['minjun'] }, [sendingDirect], known],
  ['to another person', { ...echo, channel_slug: null, target_users: ['harin'] }, [sendingDirect], none],
  [
    'of a screen share, whose card the server completes',
    { ...echo, msg_type: 'screen_share' },
    [{ ...sending, msg_type: 'screen_share' }],
    none,
  ],
  ['of a thread reply', { ...echo, reply_to_id: 'p1' }, [sending], none],
  ['that is a colleague’s own "네"', { ...echo, sender: { type: 'user', id: 'seoyeon' } }, [sending], none],
])('judges a message of mine %s', (_case, message, rows, expected) => {
  expect(findOwnEcho(message, rows, 'jiwoo')).toEqual(expected)
})
