/*
 * Turns an entry of the change log into a sentence and the class of its dot. The entry's `action`
 * picks a kind, which names a text and a colour; actor, target and details then fill the text. The
 * wording comes through `t`, so the caller determines the language.
 */
import type { ChannelAuditEntry } from '~/platform/bridge/core'
import type { ChannelInfoT } from '../info/texts'

interface AuditKind {
  /**
   * Typed as the key `t` accepts, so a key it does not know fails to compile.
   */
  text: Parameters<ChannelInfoT>[0]
  /** The colour of its dot. */
  dot: string
}

const memberAdded: AuditKind = { text: 'channelInfo.memberAuditAdded', dot: 'bg-emerald-500' }

/** What the change log tells of, by the server's names. */
const channelAuditKinds = new Map<string, AuditKind>([
  ['channel_created', { text: 'channelInfo.auditCreated', dot: 'bg-violet-500' }],
  ['initial_member', { text: 'channelInfo.memberAuditInitial', dot: 'bg-sky-500' }],
  ['member_added', memberAdded],
  ['member_removed', { text: 'channelInfo.memberAuditRemoved', dot: 'bg-rose-500' }],
  ['channel_archived', { text: 'channelInfo.auditArchived', dot: 'bg-amber-500' }],
  ['channel_unarchived', { text: 'channelInfo.auditUnarchived', dot: 'bg-emerald-500' }],
  ['visibility_public', { text: 'channelInfo.auditVisibilityPublic', dot: 'bg-sky-500' }],
  ['visibility_private', { text: 'channelInfo.auditVisibilityPrivate', dot: 'bg-amber-500' }],
  ['history_full', { text: 'channelInfo.auditHistoryFull', dot: 'bg-emerald-500' }],
  ['history_since_join', { text: 'channelInfo.auditHistorySinceJoin', dot: 'bg-slate-500' }],
  ['channel_renamed', { text: 'channelInfo.auditRenamed', dot: 'bg-indigo-500' }],
])

/** Who did what to whom. A kind that came later than this client reads as a new member. */
export function auditLine(entry: ChannelAuditEntry, t: ChannelInfoT): { text: string; dot: string } {
  // A `Map` finds only what was put in, so even an action called "toString" gets the fallback.
  const kind = channelAuditKinds.get(entry.action) ?? memberAdded
  // `||` lets empty names fall through as well as missing ones. The role comes before the tag: an
  // administrator "root" without a display name reads "관리자", while "ara" without one reads "ara".
  // With neither name nor tag the actor is "알 수 없음".
  const actor =
    entry.actor_display_name ||
    (entry.actor_is_admin ? t('channelInfo.auditActorAdmin') : entry.actor_tag) ||
    t('channelInfo.auditActorUnknown')
  // All four values are passed whatever the kind, and missing ones become ''. A rename that knows
  // only the new name "강당" thus leaves a gap before the arrow.
  const text = t(kind.text, {
    actor,
    target: entry.target_display_name || entry.target_tag || '',
    before: entry.detail_before ?? '',
    after: entry.detail_after ?? '',
  })
  return { text, dot: kind.dot }
}
