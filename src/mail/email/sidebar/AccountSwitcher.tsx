/*
 * Shows the selected account as a button and unfolds the list of accounts beneath it. Accounts and
 * selection come from the mail store, and only the open state is local. Choosing an account or
 * adding one folds the list first and then acts, while deleting goes through a confirmation and
 * leaves the list open. A failed sign-in of the selected account is announced below the button,
 * whether the list is open or not.
 */
import { ChevronDown, Plus, Trash2, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { isPop3Account } from '../service'
import { confirmAccountRemoval } from '../settings/account/confirm-removal'
import { Pop3Badge } from '../settings/account/MailAccountStateBadge'
import { useMailStore } from '../store/mail-store'
import { selectedMailAccount } from '../store/state'

/**
 * Reads the store through getState because it runs from a click, outside rendering, where hooks
 * may not be called. Removal starts only after the confirmation has been answered with yes.
 */
async function askAndRemove(account: MailAccount) {
  if (await confirmAccountRemoval(account)) await useMailStore.getState().removeAccount(account.id)
}

/** The selected account, which unfolds into the list of all. */
export function AccountSwitcher({ onAddAccount }: { onAddAccount(): void }) {
  const accounts = useMailStore((state) => state.accounts)
  // May be missing, in which case the button falls back to a general label. The list marks its
  // active row by comparing objects, not ids, so this selector has to return the very object held
  // in accounts; a copy would leave no row marked.
  const selected = useMailStore(selectedMailAccount)
  const selectAccount = useMailStore((state) => state.selectAccount)
  const [isOpen, setIsOpen] = useState(false)
  // For rows that lead away from the list: it folds before the act runs, so that whatever the act
  // opens or loads does not find it still unfolded. The delete button does not pass through here,
  // which lets several accounts be removed in a row.
  const choose = (act: () => unknown) => {
    setIsOpen(false)
    act()
  }
  return (
    <div className="shrink-0 border-line border-b py-1.5">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
        className="mx-1.5 flex w-[calc(100%-12px)] items-center gap-2 rounded-6 px-2 py-1 text-left -outline-offset-2 hover:bg-hover"
      >
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5">
            <span className="truncate font-semibold text-ink">{selected?.display_name || '계정'}</span>
            {isPop3Account(selected) && <Pop3Badge />}
          </span>
          <span className="block truncate text-muted text-small">{selected?.email}</span>
        </span>
        <ChevronDown size={16} className={classes('shrink-0 text-faint transition-transform', isOpen && 'rotate-180')} />
      </button>
      {selected?.state === 'authError' && (
        <p className="flex items-center gap-1.5 px-3.5 py-0.5 text-rose-700 text-small">
          <TriangleAlert size={14} className="shrink-0" />
          <span className="truncate">인증 오류 — 비밀번호 확인</span>
        </p>
      )}
      {isOpen && (
        <ul aria-label="메일 계정" className="mt-1 max-h-vh-40 overflow-y-auto">
          {accounts.map((account) => (
            <li key={account.id} className="has-row-controls relative flex items-center">
              <ListRow
                title={account.email}
                active={account === selected}
                aria-current={account === selected || undefined}
                className="pr-8 narrow:pr-10"
                onClick={() => choose(() => selectAccount(account.id))}
              />
              <span className="row-control absolute right-2 flex">
                <IconButton label="계정 삭제" size="small" onClick={() => askAndRemove(account)}>
                  <Trash2 />
                </IconButton>
              </span>
            </li>
          ))}
          <li>
            <ListRow title="계정 추가" startElement={<Plus size={16} />} onClick={() => choose(onAddAccount)} />
          </li>
        </ul>
      )}
    </div>
  )
}
