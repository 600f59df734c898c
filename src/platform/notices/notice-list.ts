/** A message to announce. */
export interface MessageNotice {
  id: string
  title: string
  body: string
  /** Null for a direct message, which names its sender in `peer_tag`. */
  channel_slug: string | null
  /** Where the title does not tell the channel. */
  channel_name?: string | null
  peer_tag: string | null
  /** The thread's parent, for a reply. */
  reply_to_id: string | null
  image: string | null
}

/** An entry of a list of notices; equal notices are merged into one. */
export interface NotificationBanner extends MessageNotice {
  /** Every message merged into the entry, oldest first; `id` is the newest. */
  ids: string[]
  receivedAt: number
  count: number
}

/** A channel's or a person's own messages, or one thread. */
export interface NoticeConversation {
  channel_slug?: string | null
  peer_tag?: string | null
  thread_parent_id?: string | null
}

const longestList = 50

/**
 * Puts a notice first. Where an entry already says the same, the two become one; what has a picture stands alone. The
 * list stays the same object when it knows the message.
 */
export function withNotice(
  list: NotificationBanner[],
  notice: MessageNotice,
  { apartByChannel = false }: { apartByChannel?: boolean } = {},
): NotificationBanner[] {
  if (list.some((entry) => entry.ids.includes(notice.id))) return list
  const saysTheSame = (entry: NotificationBanner) =>
    !entry.image &&
    entry.title === notice.title &&
    entry.body === notice.body &&
    (!apartByChannel || entry.channel_slug === notice.channel_slug)
  const repeated = notice.image ? undefined : list.find(saysTheSame)
  const entry: NotificationBanner = {
    ...notice,
    ids: [...(repeated?.ids ?? []), notice.id],
    count: (repeated?.count ?? 0) + 1,
    receivedAt: Date.now(),
  }
  return [entry, ...list.filter((other) => other !== repeated)].slice(0, longestList)
}

/** Takes a deleted message out. An entry that stands for others too stays for them. */
export function withoutDeleted(list: NotificationBanner[], messageId: string): NotificationBanner[] {
  const entry = list.find(announcesAny([messageId]))
  if (!entry) return list
  const ids = entry.ids.filter((id) => id !== messageId)
  const id = ids.at(-1)
  return id
    ? list.map((other) => (other === entry ? { ...entry, id, ids, count: ids.length } : other))
    : list.filter((other) => other !== entry)
}

export const announcesAny =
  (messageIds: readonly string[]) =>
  (entry: NotificationBanner): boolean =>
    entry.ids.some((id) => messageIds.includes(id))

/** Reading a channel does not read its threads, so their notices stay. */
export const belongsTo =
  ({ channel_slug, peer_tag, thread_parent_id }: NoticeConversation) =>
  (entry: MessageNotice): boolean => {
    if (thread_parent_id) return entry.reply_to_id === thread_parent_id
    if (entry.reply_to_id) return false
    if (channel_slug) return entry.channel_slug === channel_slug
    return Boolean(peer_tag) && entry.peer_tag === peer_tag
  }
