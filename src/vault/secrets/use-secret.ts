import { useState } from 'react'
import { useCopied } from '~/foundation/actions/use-copied'
import { useAction } from '~/foundation/async/use-action'
import { useIsOpen } from '~/foundation/async/use-is-open'
import { useVaultLock } from '../lock/use-vault-lock'
import { passwordBridge, recordUse } from '../service'
import { clearClipboardLater, copyVaultText } from './clipboard'
import { revealPassword } from './reveal'

interface SecretTexts {
  /** Where the host gives nothing to open. */
  missing: string
  failure(failure: unknown): string
}

export interface Secret {
  /** Only while it is shown. */
  password: string | undefined
  isBusy: boolean
  isCopied: boolean
  error: string | undefined
  show(): void
  hide(): void
  /** Does not show it. */
  copy(): void
}

/** An entry's password for a dialog about that one entry. What is revealed after the dialog has gone is dropped. */
export function useSecret(entryId: string, texts: SecretTexts): Secret {
  const keys = useVaultLock()
  const [password, setPassword] = useState<string>()
  const { copied, markCopied } = useCopied(1200)
  const isOpen = useIsOpen()
  const { run, isBusy, error } = useAction(
    async (purpose: 'show' | 'copy') => {
      const text = password ?? (await revealPassword(entryId, keys, texts.missing))
      if (purpose === 'show') return setPassword(text)
      if (!isOpen()) return
      recordUse(passwordBridge().entries.copy(entryId))
      if (!(await copyVaultText(text))) return
      markCopied()
      clearClipboardLater(text)
    },
    { inline: true, errorText: texts.failure },
  )
  return {
    ...{ password, isBusy, error },
    isCopied: copied,
    show: () => void run('show'),
    hide: () => setPassword(undefined),
    copy: () => void run('copy'),
  }
}
