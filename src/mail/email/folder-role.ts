import type { MailAccount, SpecialFolders } from '~/platform/bridge/tool-records/mail'
import { isPop3Account } from './service'

/** Where a mail lies, which decides what can be done with it. */
export interface FolderRole {
  inJunk: boolean
  inTrash: boolean
  /** The account has a junk folder. */
  hasJunk: boolean
  /** A POP3 account has no trash: what is deleted is gone. */
  lacksTrash: boolean
}

export function folderRoleOf(
  folder: string,
  special: SpecialFolders | undefined,
  account?: Pick<MailAccount, 'protocol'> | null,
): FolderRole {
  return {
    inJunk: special?.junk === folder,
    inTrash: special?.trash === folder,
    hasJunk: Boolean(special?.junk),
    lacksTrash: isPop3Account(account),
  }
}

/** From trash and junk a mail is deleted for good. */
export const deletesForGood = (role: FolderRole | undefined) => Boolean(role?.inTrash || role?.inJunk)
