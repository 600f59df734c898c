import type { AttachmentRecord, MessageSender, Priority } from '~/platform/bridge/records'

/** Somebody who can sign in. Times in these records are epoch milliseconds. */
export interface Person {
  tag: string
  name: string
  email: string
  /** What they do, as the list of people to sign in as shows it. */
  role: string
  /** Their team at the start. Where they belong now is known to `server/company/organisation.ts`. */
  team: string
  kind: 'internal' | 'external'
  /** Has left the company; nobody can sign in as them. */
  departed?: boolean
  /** Absent for an active account. Nobody can sign in to a suspended or deactivated one. */
  status?: 'invited' | 'suspended' | 'deactivated'
  /** Absent for an employee, or a guest if they are external. */
  accountType?: 'employee' | 'system' | 'service' | 'test' | 'guest'
  /** The roles granted to them at the start. What they may do now is known to `server/company/rights.ts`. */
  firstRoles?: string[]
  avatarUrl?: string
  lastSeenAt: number
  /** Up to when they have looked at the notification feed; absent when that was when they were last seen. */
  feedReadAt?: number
}

/** One person's place in a channel. */
export interface Membership {
  joinedAt: number
  lastReadAt: number
  pinnedAt?: number
  muted?: boolean
  minPriority?: Priority
  sortOrder: number
  sectionId?: string
}

export interface Channel {
  slug: string
  name: string
  description: string
  kind?: 'project' | 'proposal'
  visibility: 'public' | 'private'
  historyVisibility: 'full' | 'since_join'
  tags: string[]
  createdBy: string
  createdAt: number
  archivedAt?: number
  archivedBy?: string
  defaultSubscribe: boolean
  defaultPriority: Priority
  members: Map<string, Membership>
}

export interface Section {
  id: string
  owner: string
  name: string
  emoji: string | null
  collapsed: boolean
  sortOrder: number
}

export interface Message {
  id: string
  /** Null for a direct message. */
  channel: string | null
  from: MessageSender
  /** Recipients of a direct message. */
  to: string[]
  title: string | null
  body: string
  priority: Priority
  msgType: string
  /** The card of a special message type, under the key the client reads it by. */
  cards: Record<string, unknown>
  attachments: AttachmentRecord[]
  createdAt: number
  replyTo: string | null
  editedAt?: number
  revisions: { body: string; replacedAt: number }[]
  deletedAt?: number
  pinnedAt?: number
  pinnedBy?: string
  reactions: { emoji: string; userTags: string[] }[]
  /** Who has read a direct message; channels and threads go by their members' cursors. */
  readBy: Set<string>
}

/** A file below "/uploads/". */
export interface StoredFile {
  key: string
  name: string
  mime: string
  bytes: Uint8Array
}

/** The fictional company: made anew, with the same content, each time the sandbox starts. */
export interface Company {
  people: Person[]
  channels: Channel[]
  sections: Section[]
  /** Oldest first. */
  messages: Message[]
  files: StoredFile[]
  /** Has 500 people and years behind it; see `growth.ts`. */
  grown?: boolean
}
