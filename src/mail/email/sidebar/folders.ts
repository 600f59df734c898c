/*
 * Decides the icon and badge number of a mail folder and the order in which folders are listed.
 * Icon and badge both go through lookOf, so one table entry settles the two.
 */
import { FilePen, Folder, Inbox, type LucideIcon, Send, ShieldAlert, Trash2 } from 'lucide-react'
import type { MailFolder } from '~/platform/bridge/tool-records/mail'
import { inboxPath } from '../service'

interface FolderLook {
  icon: LucideIcon
  /** Where mail is never unread, the number of all says more. */
  count: 'total' | 'unseen'
}

const inbox: FolderLook = { icon: Inbox, count: 'unseen' }
const ordinary: FolderLook = { icon: Folder, count: 'unseen' }
const bySpecialUse = new Map<string | undefined, FolderLook>([
  ['\\Inbox', inbox],
  ['\\Sent', { icon: Send, count: 'total' }],
  ['\\Trash', { icon: Trash2, count: 'total' }],
  ['\\Drafts', { icon: FilePen, count: 'total' }],
  ['\\Junk', { icon: ShieldAlert, count: 'unseen' }],
])

/**
 * The special use wins over the path. A folder whose special use is missing or not in the table
 * gets the inbox look if its path is the inbox's, and the ordinary one otherwise.
 */
const lookOf = ({ path, specialUse }: MailFolder) => bySpecialUse.get(specialUse) ?? (path === inboxPath ? inbox : ordinary)

export const mailFolderIcon = (folder: MailFolder) => lookOf(folder).icon
export const mailFolderBadgeCount = (folder: MailFolder) => folder[lookOf(folder).count]

export function sortMailFolders(folders: readonly MailFolder[]): MailFolder[] {
  // If b is the inbox and a isn't, 1 - 0 puts b first; a difference of 0 leaves it to the names.
  return folders.toSorted((a, b) => Number(b.path === inboxPath) - Number(a.path === inboxPath) || a.name.localeCompare(b.name))
}
