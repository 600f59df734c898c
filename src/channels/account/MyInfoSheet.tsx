/*
 * Shows the user's identity, three actions, the world clocks and the operations status in a bottom
 * sheet. MyInfoSheet only decides whether the sheet is mounted; Sheet does the rest and reports
 * back through the callbacks it is given. Signing out comes from the same hook as in the account
 * menu, with onClose as the function to call when it is done.
 */
import { Info, LogOut, Settings, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { BottomSheet } from '~/foundation/kit/dialogs/BottomSheet'
import { SheetSection } from '~/foundation/kit/dialogs/SheetSection'
import { Layer } from '~/foundation/kit/layers/Layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { openAbout } from '~/foundation/window/about'
import { OwnIdentity } from './OwnIdentity'
import { useSignOut } from './use-sign-out'

/**
 * Both widgets come from other areas of the program and are imported dynamically, so their code is
 * fetched on demand instead of along with this module.
 */
const WorldClockWidget = onDemand(async () => (await import('~/calendar/world-clocks/WorldClockWidget')).WorldClockWidget, 'piece')
const OpsStatusIcons = onDemand(async () => (await import('~/org/operations-status/OpsStatusIcons')).OpsStatusIcons, 'piece')

interface MyInfoSheetProps {
  open: boolean
  onClose(): void
  onOpenSettings(): void
  /** Shows the world clocks in full, in place of the sheet. */
  onExpandClocks(): void
}

/** What the narrow layout keeps behind the user's own picture. */
export function MyInfoSheet({ open, ...sheet }: MyInfoSheetProps) {
  // Mounting on open means that the sheet's hooks don't run while it is closed, and that its own
  // state starts afresh at each opening.
  return open && <Sheet {...sheet} />
}

function Sheet({ onClose, onOpenSettings, onExpandClocks }: Omit<MyInfoSheetProps, 'open'>) {
  const { isSigningOut, leave } = useSignOut(onClose)
  const openSettings = () => {
    // Asks for the sheet to be closed first, so the settings don't open on top of it. The app info
    // tile, by contrast, calls openAbout directly and leaves the sheet as it is.
    onClose()
    onOpenSettings()
  }
  // The layer, the sheet's dismissal and the close button all lead to the same onClose; the sheet
  // can't close itself, since open belongs to the parent.
  return (
    <Layer kind="modal" onClose={onClose}>
      <BottomSheet tallest={85} role="dialog" aria-modal="true" aria-label="내 정보" onDismiss={onClose}>
        <div className="min-h-0 overflow-y-auto">
          <header className="flex items-center gap-3 py-2 pr-2 pl-4">
            <OwnIdentity avatarSize="md" connectedClass="text-emerald-700" />
            <IconButton label="닫기" onClick={onClose}>
              <X />
            </IconButton>
          </header>
          <div className="grid grid-cols-3 gap-2 px-4 pt-1 pb-4">
            <SheetActionButton icon={<Settings />} label="설정" onClick={openSettings} />
            <SheetActionButton icon={<Info />} label="앱 정보" onClick={openAbout} />
            <SheetActionButton icon={isSigningOut ? <Spinner size={20} /> : <LogOut />} label="로그아웃" danger onClick={leave} />
          </div>
          <SheetSection title="출장 현황 · 세계 시계">
            <WorldClockWidget onExpand={onExpandClocks} />
          </SheetSection>
          <SheetSection title="운영 상태">
            <OpsStatusIcons />
          </SheetSection>
        </div>
      </BottomSheet>
    </Layer>
  )
}

interface SheetActionButtonProps {
  icon: ReactNode
  label: string
  onClick(): void
  danger?: boolean
}

/**
 * An svg given directly as the icon gets its size from the class here, not from the caller. At the
 * usual root font size that is 20 px, the size the sign-out spinner is given, so the tile keeps
 * its shape when the two are swapped. danger changes the text colour and nothing else.
 */
function SheetActionButton({ icon, label, onClick, danger }: SheetActionButtonProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className={classes(
        'flex h-18 flex-col items-center justify-center gap-1.5 rounded-12 border border-line font-medium text-small transition-colors active:bg-press *:[svg]:size-5',
        danger ? 'text-rose-700' : 'text-soft',
      )}
    >
      {icon}
      {label}
    </button>
  )
}
