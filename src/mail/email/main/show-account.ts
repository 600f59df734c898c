import { useMailStore } from '../store/mail-store'

/** For a notice about new mail, which may have come to another account than the one that was looked at last. */
export async function showAccount(id: string): Promise<void> {
  const { selectedAccountId, selectAccount } = useMailStore.getState()
  if (selectedAccountId !== id) await selectAccount(id)
}
