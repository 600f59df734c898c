import type { SpecialFolders } from '~/platform/bridge/tool-records/mail'

/** Where a mail lies, which decides what can be done with it. */
export interface FolderRole {
  inJunk: boolean
  inTrash: boolean
  /** The account has a junk folder. */
  hasJunk: boolean
}

export function folderRoleOf(folder: string, special: SpecialFolders | undefined): FolderRole {
  return { inJunk: special?.junk === folder, inTrash: special?.trash === folder, hasJunk: Boolean(special?.junk) }
}

/** From trash and junk a mail is deleted for good. */
export const deletesForGood = (role: FolderRole | undefined) => Boolean(role?.inTrash || role?.inJunk)
