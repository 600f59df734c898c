/*
 * Draws the buttons of one list row from the role of its folder: at most one button that moves the
 * mail, then one that deletes it. The role fixes label, icon and store action together, so the
 * three cannot disagree. A click reads the store at that moment and hands it the uid.
 */
import { ArchiveRestore, ShieldAlert, ShieldCheck, Trash2 } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { deletesForGood, type FolderRole } from '../folder-role'
import { useMailStore } from '../store/mail-store'

/**
 * Trash is asked first, so a role that is both trash and junk gets the restore button.
 */
function moveOfferedIn({ inTrash, inJunk, hasJunk }: FolderRole) {
  if (inTrash) return { label: '복구 — 받은편지함으로', icon: <ArchiveRestore />, action: 'restoreFromTrash' } as const
  if (inJunk) return { label: '스팸 아님 — 받은편지함으로', icon: <ShieldCheck />, action: 'notSpam' } as const
  return hasJunk ? ({ label: '스팸 신고', icon: <ShieldAlert />, action: 'reportSpam' } as const) : null
}

const store = useMailStore.getState

/** What a row offers under the pointer. */
export function RowActions({ uid, role }: { uid: number; role: FolderRole }) {
  const move = moveOfferedIn(role)
  const purge = deletesForGood(role)
  // A missing trash changes only the label here; the store is handed `purge` alone.
  const deletion = purge || role.lacksTrash ? '영구 삭제' : '휴지통으로 이동'
  return (
    <span className="flex shrink-0">
      {move && (
        <IconButton label={move.label} size="small" onClick={() => store()[move.action](uid)}>
          {move.icon}
        </IconButton>
      )}
      <IconButton label={deletion} size="small" onClick={() => store().deleteMessage(uid, purge)}>
        <Trash2 />
      </IconButton>
    </span>
  )
}
