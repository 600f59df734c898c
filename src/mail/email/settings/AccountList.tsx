/*
 * Lists the connected mail accounts in the settings, where one can be selected, edited, removed or
 * added. Accounts, selection and the last error come from the mail store, and selecting or
 * removing goes straight back to it. Adding, editing and help are left to the parent through
 * callbacks. Each account has its own row component, which keeps the state of its own removal.
 */
import { AtSign, CircleHelp, Mail, Plus, Trash2 } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { type MailHelpTopic, mailHelpTopics } from '../help/topics'
import { isPop3Account } from '../service'
import { useMailStore } from '../store/mail-store'
import { confirmAccountRemoval } from './account/confirm-removal'
import { MailAccountStateBadge, Pop3Badge } from './account/MailAccountStateBadge'
import { MailSettingsSection } from './MailSettingsSection'

interface AccountListProps {
  onAdd(): void
  onEdit(account: MailAccount): void
  /**
   * Without it the section has no help button.
   */
  onOpenHelp?(topic: MailHelpTopic): void
}

export function AccountList({ onAdd, onEdit, onOpenHelp }: AccountListProps) {
  const accounts = useMailStore((state) => state.accounts)
  // The error is shown only while there are no accounts. Once the list has entries, an error in
  // the store gives null here and the accounts stay on screen without a message.
  const error = useMailStore((state) => (state.accounts.length === 0 ? state.error : null))
  const loadAccounts = useMailStore((state) => state.loadAccounts)
  // Opens the help at the topic about changing the protocol, not at its beginning.
  const help = onOpenHelp && (
    <Button
      variant="plain"
      size="small"
      icon={<CircleHelp size={14} />}
      {...tooltip('수신 방식 바꾸기 · IMAP/POP3 안내')}
      onClick={() => onOpenHelp(mailHelpTopics.changeProtocol)}
    >
      도움말
    </Button>
  )
  return (
    <MailSettingsSection title="연결된 계정" icon={AtSign} aside={help}>
      {error && <ErrorState title="불러오지 못했습니다" description={error} onRetry={loadAccounts} />}
      <ul className="flex flex-col gap-0.5 empty:hidden">
        {accounts.map((account) => (
          <AccountRow key={account.id} account={account} onEdit={() => onEdit(account)} />
        ))}
      </ul>
      <Button icon={<Plus size={14} />} onClick={onAdd}>
        메일 계정 추가
      </Button>
    </MailSettingsSection>
  )
}

/**
 * The part that selects the account is a button of its own, with the settings and delete buttons
 * beside it, so pressing those does not select the account as well.
 */
function AccountRow({ account, onEdit }: { account: MailAccount; onEdit(): void }) {
  // Compares inside the selector, so the row gets a plain yes or no for its own account.
  const isSelected = useMailStore((state) => state.selectedAccountId === account.id)
  const selectAccount = useMailStore((state) => state.selectAccount)
  // One action for each row: while an account is being removed, only its own delete button is
  // disabled and shows the spinner.
  const removal = useAction(useMailStore((state) => state.removeAccount))

  async function remove() {
    // The store is reached only after the user has agreed; declining leaves the account and the
    // busy state untouched.
    if (await confirmAccountRemoval(account)) await removal.run(account.id)
  }

  return (
    <li
      className={classes(
        'flex flex-wrap items-center justify-end gap-x-1.5 rounded-6 pr-1.5',
        isSelected ? 'bg-accent-tint' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        aria-current={isSelected}
        className="flex h-14 min-w-0 grow basis-44 items-center gap-3 rounded-6 pl-3 text-left -outline-offset-2 narrow:basis-full"
        onClick={() => void selectAccount(account.id)}
      >
        <Mail size={16} className={classes('shrink-0', isSelected ? 'text-accent' : 'text-faint')} />
        <span className="min-w-0">
          <span className={classes('block truncate font-semibold', isSelected ? 'text-accent-ink' : 'text-ink')}>
            {account.display_name}
          </span>
          <span className="block truncate text-muted text-small">{account.email}</span>
        </span>
      </button>
      <span className="flex gap-1.5 narrow:mr-auto narrow:pl-10">
        {isPop3Account(account) && <Pop3Badge />}
        <MailAccountStateBadge state={account.state} />
      </span>
      <Button variant="plain" size="small" {...tooltip('수신 방식(IMAP/POP3)·서버·비밀번호 변경')} onClick={onEdit}>
        설정
      </Button>
      <IconButton label="계정 삭제" size="small" disabled={removal.isBusy} onClick={() => void remove()}>
        {removal.isBusy ? <Spinner /> : <Trash2 />}
      </IconButton>
    </li>
  )
}
