/*
 * Holds a share while it is put together and draws the form and its buttons. `useSecretSharing`
 * owns all the state, and its one result goes as `form` to both `SecretAttachForm`, which fills it
 * in, and `SharingButtons`, which starts the run. A run checks for a name typed but not picked,
 * has `shareSecret` grant the entry, and then passes the outcome to `onShared`.
 */
import { Send } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { Button } from '~/foundation/kit/buttons/Button'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { matchesPersonQuery } from '~/foundation/people-search/person-match'
import { unpickedWarning } from '~/foundation/pickers/unpicked'
import { toast } from '~/foundation/toast/toast'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../failure-text'
import { useVaultLock } from '../lock/use-vault-lock'
import { levelTexts } from '../password-manager/sharing/grant'
import type { SecretAttachSheetProps } from '../SecretAttachSheet'
import { EntryChoice } from './EntryChoice'
import { RecipientChoice } from './RecipientChoice'
import { type Recipient, recipientName } from './recipients'
import { type CardLevel, SharingStoppedError, shareSecret } from './share-secret'

/** What is being put together to be shared. It belongs to the sheet, which stays the same one while the vault is unlocked. */
export function useSecretSharing({ onShared }: Pick<SecretAttachSheetProps, 'onShared'>) {
  const { privateKey, state } = useVaultLock()
  const [entry, setEntry] = useState<VaultEntry | null>(null)
  const [recipients, setRecipients] = useState<readonly Recipient[]>([])
  const [query, setQuery] = useState('')
  const [level, setLevel] = useState<CardLevel>('use')
  const [progress, setProgress] = useState('')
  // `shareSecret` calls this between grants, long after the render that started the run, to learn
  // whether the vault has been locked since.
  const isOpen = useIsOpen(state === 'unlocked')
  const sharing = useAction(
    async () => {
      if (!entry) return
      // The whole channel may have been added, with whoever was typed.
      const isAdded = recipients.some((recipient) => matchesPersonQuery(query, recipient))
      // With "bom" typed and a recipient matching it, `isAdded` makes this false and the run goes
      // on. With no match, a warning ends the run before anything is granted.
      const warning = !isAdded && unpickedWarning(query.trim())
      if (warning) return toast(warning, 'warn')
      // `leftOut` is split off, so `onShared` gets just the card and the tags of those who were
      // granted access.
      const { leftOut, ...shared } = await shareSecret({ entry, recipients, level, privateKey, onProgress: setProgress, isWanted: isOpen })
      // Being left out is no failure: the others have their grants already, so the sender is
      // warned and the card still goes out. If nobody could be granted, `shareSecret` throws and
      // this is not reached.
      if (leftOut.length > 0) {
        console.warn('[secret-share] 금고 미설정으로 제외된 수신자:', leftOut.map(({ user_tag }) => user_tag).join(', '))
        toast(`금고 미설정으로 제외된 받는 사람: ${leftOut.map(recipientName).join(', ')}`, 'warn')
      }
      onShared(shared)
    },
    {
      errorText: vaultFailureText,
      // Locking takes the form away together with its error strip, so this one failure is told in
      // a toast. For other failures the expression is false and the strip shows them.
      onFailure: (failure) => failure instanceof SharingStoppedError && toast(failure.message, 'warn'),
    },
  )
  return { entry, setEntry, recipients, setRecipients, query, setQuery, level, setLevel, progress, sharing }
}

type SecretSharing = ReturnType<typeof useSecretSharing>

/**
 * Sharing needs an entry and at least one recipient. Closing is disabled during a run, because
 * grants already made are not taken back.
 */
export function SharingButtons({ form, onClose }: { form: SecretSharing; onClose(): void }) {
  const { entry, recipients, progress, sharing } = form
  return (
    <>
      {sharing.isBusy && (
        <span role="status" className="mr-auto min-w-0 truncate text-muted text-small">
          {progress}
        </span>
      )}
      <Button disabled={sharing.isBusy} onClick={onClose}>
        취소
      </Button>
      <Button
        variant="primary"
        icon={<Send size={14} />}
        busy={sharing.isBusy}
        disabled={!entry || recipients.length === 0}
        onClick={() => void sharing.run()}
      >
        공유하고 보내기
      </Button>
    </>
  )
}

/**
 * `setRecipients` serves as `onChange` directly: React applies the function it gets to the latest
 * state. Only entries of cipher version 3 have a key of their own to wrap for each reader, hence
 * `needsVault`.
 */
export function SecretAttachForm({ form, channelSlug }: { form: SecretSharing } & Pick<SecretAttachSheetProps, 'channelSlug'>) {
  const { entry, recipients, level, sharing } = form
  return (
    <div className="flex flex-col gap-4">
      <Step title="1. 공유할 비밀번호">
        <EntryChoice entry={entry} onChoose={form.setEntry} />
      </Step>
      <Step title="2. 받는 사람">
        <RecipientChoice
          channelSlug={channelSlug}
          needsVault={entry?.cipherVersion === 3}
          recipients={recipients}
          query={form.query}
          onQuery={form.setQuery}
          onChange={form.setRecipients}
        />
      </Step>
      <Step title="3. 권한">
        <SelectField
          aria-label="권한"
          className="w-full"
          value={level}
          onChange={(event) => form.setLevel(event.target.value === 'edit' ? 'edit' : 'use')}
        >
          <option value="use">{levelTexts.use}</option>
          <option value="edit">{levelTexts.edit}</option>
        </SelectField>
      </Step>
      {sharing.error && <ErrorStrip text={sharing.error} />}
    </div>
  )
}

function Step({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={title}>
      <h3 className="mb-1.5 font-semibold text-ink">{title}</h3>
      {children}
    </section>
  )
}
