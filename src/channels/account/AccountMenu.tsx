/*
 * Shows the user's own identity as a button and opens a menu above it with the settings and
 * signing out. The open state is kept here, and the one close function serves the panel, the
 * settings entry and useSignOut. That is why the menu can stay open, with a spinner in its entry,
 * until signing out is done.
 */
import { ChevronsUpDown, LogOut, Settings } from 'lucide-react'
import { useState } from 'react'
import { MenuItem, MenuPanel, MenuSeparator } from '~/foundation/kit/popups/Menu'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useAppStore } from '~/foundation/store/app-store'
import { OwnIdentity } from './OwnIdentity'
import { useSignOut } from './use-sign-out'

interface AccountMenuProps {
  onOpenSettings(): void
}

/** The foot of the sidebar on the wide layout: the user's own name, and what opens above it. */
export function AccountMenu({ onOpenSettings }: AccountMenuProps) {
  // Held in state rather than in a ref, so that the panel is rendered with the real element as its
  // anchor and openSettings can focus it.
  const [button, setButton] = useState<HTMLButtonElement | null>(null)
  const [isOpen, setIsOpen] = useState(false)
  const close = () => setIsOpen(false)
  const { isSigningOut, leave } = useSignOut(close)
  const openSettings = () => {
    // The dialog gives the focus back to where it finds it, and this menu is about to go.
    button?.focus({ preventScroll: true })
    // The menu closes before the settings are asked for, so the two are not open together.
    close()
    onOpenSettings()
  }
  return (
    <div className="shrink-0 border-line border-t px-2 py-1.5">
      <button
        ref={setButton}
        type="button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        className="flex h-11 w-full items-center gap-2.5 rounded-6 px-2 text-left transition-colors hover:bg-hover active:bg-press aria-expanded:bg-hover"
      >
        <OwnIdentity avatarSize="sm" connectedClass="text-muted" />
        <ChevronsUpDown size={14} className="text-soft" />
      </button>
      {isOpen && (
        <MenuPanel anchor={button} onClose={close} placement="top-start" label="계정" className="w-58">
          <AccountHeader />
          <MenuSeparator />
          <MenuItem icon={<Settings />} label="설정" onClick={openSettings} />
          <MenuItem
            icon={isSigningOut ? <Spinner size={16} /> : <LogOut />}
            label="로그아웃"
            danger
            disabled={isSigningOut}
            onClick={leave}
          />
        </MenuPanel>
      )}
    </div>
  )
}

/**
 * Falls back from the display name to the tag to a dash. The || lets an empty name fall through as
 * well, and the e-mail line is left out when there is none.
 */
function AccountHeader() {
  const settings = useAppStore((state) => state.settings)
  return (
    <div className="px-2.5 py-1.5">
      <p className="truncate font-semibold text-ink">{settings?.display_name || settings?.user_tag || '—'}</p>
      {settings?.email && <p className="truncate text-muted text-small">{settings.email}</p>}
    </div>
  )
}
