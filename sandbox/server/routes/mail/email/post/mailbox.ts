import type { Fields } from '../../../../request-fields'
import type { Letter } from './letter'

/** A letter in one folder. */
export interface Mail {
  folder: string
  uid: number
  letter: Letter
  seen: boolean
  flagged: boolean
  answered: boolean
  /** It has left this folder; the archive still tells that it was there. */
  deleted: boolean
  /** Its place in the list: the letter's date or, without one, its arrival. */
  time: number
  /** Of a draft: its id, and its fields as they were saved. */
  draft?: { id: string; fields: Fields }
}

type Marks = Partial<Pick<Mail, 'seen' | 'flagged' | 'answered' | 'draft'>>

export interface Folder {
  path: string
  name: string
  specialUse?: string
}

export const special = { junk: 'Junk', trash: 'Trash', sent: 'Sent', drafts: 'Drafts' }

export const folders: readonly Folder[] = [
  { path: 'INBOX', name: '받은편지함', specialUse: '\\Inbox' },
  { path: special.sent, name: '보낸편지함', specialUse: '\\Sent' },
  { path: special.drafts, name: '임시보관함', specialUse: '\\Drafts' },
  { path: special.junk, name: '스팸함', specialUse: '\\Junk' },
  { path: special.trash, name: '휴지통', specialUse: '\\Trash' },
  { path: 'Archive', name: '보관' },
  { path: '거래처', name: '거래처' },
]

export type Mailbox = ReturnType<typeof createMailbox>

/** What a mail server holds for one address, whether or not somebody has connected it. */
export function createMailbox(now: () => number) {
  const history: Mail[] = []
  const lastUids = new Map<string, number>()

  /** As on any mail server, a folder never gives out the same uid twice. */
  function file(folder: string, letter: Letter, marks: Marks = {}): Mail {
    const uid = (lastUids.get(folder) ?? 0) + 1
    lastUids.set(folder, uid)
    const mail = { folder, uid, letter, seen: false, flagged: false, answered: false, deleted: false, time: letter.date ?? now(), ...marks }
    history.push(mail)
    return mail
  }

  return {
    /** Every mail that ever lay in a folder, in the order of filing. */
    history,
    file,
    /** Newest first; of all folders when none is named. */
    list: (folder?: string) =>
      history.filter((mail) => !mail.deleted && (!folder || mail.folder === folder)).sort((a, b) => b.time - a.time || b.uid - a.uid),
    move(mail: Mail, folder: string): Mail {
      const { letter, seen, flagged, answered, draft } = mail
      mail.deleted = true
      return file(folder, letter, { seen, flagged, answered, draft })
    },
  }
}
