/*
 * Lays the mail sidebar over the view and asks its owner to close it on Escape, on back, on a
 * press beside it, on a change of folder and before an account is added. It holds no open state:
 * it is open as long as it is mounted.
 */
import { useEffect, useEffectEvent } from 'react'
import { useBackWithinView } from '~/foundation/kit/layers/back-button'
import { useEscape } from '~/foundation/kit/layers/keys'
import { MailSidebar } from '../sidebar/MailSidebar'
import { useMailStore } from '../store/mail-store'

interface FolderDrawerProps {
  onClose(): void
  onAddAccount(): void
}

/** The sidebar of the narrow layout. It lies over the mail view only, and closes when another folder is selected. */
export function FolderDrawer({ onClose, onAddAccount }: FolderDrawerProps) {
  useEscape(true, onClose)
  useBackWithinView(true, onClose)
  const close = useEffectEvent(onClose)
  // Subscribes once per mount, and the effect event still reaches the newest `onClose`.
  useEffect(() => useMailStore.subscribe((state, previous) => state.selectedFolder !== previous.selectedFolder && close()), [])

  function addAccount() {
    onClose()
    onAddAccount()
  }

  return (
    <div className="absolute inset-0 z-20 flex animate-fade-in">
      <button type="button" aria-label="폴더 목록 닫기" className="absolute inset-0 cursor-default bg-backdrop" onClick={onClose} />
      <div className="relative flex w-[82%] max-w-75 bg-sheet shadow-3">
        <MailSidebar onAddAccount={addAccount} />
      </div>
    </div>
  )
}
