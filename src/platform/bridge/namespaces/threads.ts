import type { LastReplyBy, MessageRecord } from '../records'

export interface ThreadInboxItem {
  parent_id: string
  parent?: {
    id: string
    sender?: MessageRecord['sender']
    title?: string | null
    body_preview?: string
    created_at?: string
    deleted?: boolean
  }
  channel_slug?: string | null
  reply_count?: number
  last_reply_at?: string | null
  last_reply_by?: LastReplyBy | null
  unread_count: number
  muted?: boolean
}

type RequiredOfReply = 'id' | 'channel_slug' | 'sender' | 'title' | 'body' | 'priority'

/** A thread reply as the server lists it; its time is a text. */
export type ThreadReplyRecord = Pick<MessageRecord, RequiredOfReply> &
  Partial<Omit<MessageRecord, RequiredOfReply | 'received_at'>> & { created_at?: string | null }

interface ThreadRepliesPage {
  parent_id?: string
  replies: ThreadReplyRecord[]
}

/** What the assistant read before it answered in a thread. */
export interface ThreadAiReplyContext {
  channel_slug?: string | null
  channel_name?: string | null
  source_snippets?: number
  retrieved_messages?: number
  digest_used?: boolean
  model?: string
  attachments_analyzed?: number
  attachment_images?: number
  attachment_documents?: number
}

export interface ThreadsBridge {
  /** Asked with a reply's id, it answers the real parent in `parent_id`. */
  replies(parentId: string, options?: { before?: string; limit?: number }): Promise<ThreadRepliesPage>
  inbox?(limit?: number): Promise<{ threads: ThreadInboxItem[]; total_unread?: number }>
  unreadSummary?(): Promise<{ total_unread: number }>
  markRead?(parentId: string, upToReplyId?: string): Promise<{ unread_count: number }>
  follow(parentId: string): Promise<unknown>
  unfollow(parentId: string): Promise<unknown>
  mute(parentId: string): Promise<unknown>
  unmute(parentId: string): Promise<unknown>
  /** May take some three minutes. */
  aiReply?(
    parentId: string,
    request: { prompt?: string },
  ): Promise<{ ok: boolean; text?: string; error?: string; context?: ThreadAiReplyContext }>
}
