/*
 * Checks the sentences `auditLine` makes of log entries, using the real Korean texts. Each case
 * states only the fields that matter to it and expects one whole sentence; the dot colour is not
 * compared.
 */
import { expect, it } from 'vitest'
import { fillPlaceholders, lookupTranslation } from '~/foundation/i18n/translate'
import type { ChannelAuditEntry } from '~/platform/bridge/core'
import { channelInfoTexts } from '../info/texts'
import { auditLine } from './audit-kinds'

/**
 * Translates without React. A key that has no text comes back as itself, so it would show up in
 * the failed comparison.
 */
const t = (key: string, params = {}) => fillPlaceholders(lookupTranslation(channelInfoTexts.ko, key) ?? key, params)
const ara = { actor_tag: 'ara', actor_display_name: '아라', target_tag: 'bom', target_display_name: '봄' }

// "toString" is a name that plain objects inherit, so it would expose a lookup that is not limited
// to the listed kinds. "{after}" and "$&" must come out unchanged, neither filled in again nor
// taken as a replacement pattern.
it.each<[string, Partial<ChannelAuditEntry>, string]>([
  ['both by name', ara, '아라 님이 봄 님을 추가'],
  ['a kind it does not know as a new member', { ...ara, action: 'toString' }, '아라 님이 봄 님을 추가'],
  ['an administrator without a name', { actor_tag: 'root', actor_is_admin: true, target_tag: 'bom' }, '관리자 님이 bom 님을 추가'],
  ['somebody without a name by their tag', { actor_tag: 'ara', target_tag: 'bom' }, 'ara 님이 bom 님을 추가'],
  ['nobody', { action: 'channel_archived', actor_tag: null }, '알 수 없음 님이 채널을 보관'],
  [
    'names as they are',
    { ...ara, action: 'channel_renamed', detail_before: '{after}', detail_after: '$&' },
    '아라 님이 채널명 변경: {after} → $&',
  ],
  ['a new name without the old one', { ...ara, action: 'channel_renamed', detail_after: '강당' }, '아라 님이 채널명 변경:  → 강당'],
])('tells of %s', (_what, entry, text) => {
  // The case is spread last, so it overrides the defaults of an added member without an actor.
  expect(auditLine({ action: 'member_added', actor_tag: null, created_at: '', ...entry }, t).text).toBe(text)
})
