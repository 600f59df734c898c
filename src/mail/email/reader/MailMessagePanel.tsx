import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export interface MailMessagePanelProps {
  accountId: string
  folder: string
  uid: number | null
  /** Paths of the account's special folders; those of the loaded account when absent. */
  special?: { junk?: string; trash?: string; sent?: string; drafts?: string }
  onSeenChange?(uid: number, seen: boolean): void
  /** The mail has left the folder; without it the panel closes its window. */
  onActioned?(uid: number): void
  onBack?(): void
}

export function MailMessagePanel(_: MailMessagePanelProps) {
  return <NotYetBuilt title="메일" />
}
