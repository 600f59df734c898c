/*
 * Shows a received card: title and user name come from the card itself, while the password is
 * looked up by entry id and given to `PasswordBox`, with any error below it.
 */
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import type { SecretCard } from '~/platform/bridge/card-records'
import { PasswordBox } from '../secrets/PasswordBox'
import { useSecret } from '../secrets/use-secret'
import { refusalText } from './refusal-text'

/**
 * A failure with 404 in its text, for one, reads as the sentence about a missing entry.
 */
const secretTexts = { missing: 'cipher 없음', failure: refusalText }

export function SharedSecretPanel({ secret: card }: { secret: SecretCard }) {
  const secret = useSecret(card.entry_id, secretTexts)
  return (
    <>
      <div className="mb-3">
        <p className="font-semibold text-ink text-reading">{card.entry_title}</p>
        {card.username && <p className="select-text text-muted">{card.username}</p>}
      </div>
      <PasswordBox secret={secret} />
      {secret.error && (
        <div className="mt-3">
          <ErrorStrip text={secret.error} />
        </div>
      )}
    </>
  )
}
