import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

/** What a shared password's card says about it; the password itself stays in the vault. */
export interface SecretCard {
  entry_id: string
  entry_title: string
  username?: string
  level: string
  expires_at?: string | null
}

export interface SharedSecret {
  secret: SecretCard
  /** The user tags that received the share. */
  recipients: string[]
}

interface SecretAttachSheetProps {
  /** Null in a direct conversation. */
  channelSlug: string | null
  onClose(): void
  onShared(shared: SharedSecret): void
}

/** Shares an entry of the user's vault into a conversation. */
export function SecretAttachSheet(_props: SecretAttachSheetProps) {
  return <NotYetBuilt />
}
