/*
 * Shows a single mail message as a whole window, with a toast viewport of its own, and keeps the
 * window's title in step with the label.
 */
import { useEffect } from 'react'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { MailMessagePanel } from '~/mail/email/panel/MailMessagePanel'

interface MailMessageWindowProps {
  accountId: string
  folder: string
  uid: number
  /** Title of the window. */
  label: string
}

export function MailMessageWindow({ accountId, folder, uid, label }: MailMessageWindowProps) {
  useEffect(() => {
    // An empty label, which the route gives when the query has none, falls back to '메일'.
    document.title = label || '메일'
  }, [label])
  return (
    <>
      <main className="h-full bg-sheet">
        <MailMessagePanel accountId={accountId} folder={folder} uid={uid} />
      </main>
      <ToastViewport />
    </>
  )
}
