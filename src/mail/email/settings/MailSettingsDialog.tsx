/*
 * Shows the mail settings as one dialog with three pages: the list with its panels, the form for a
 * new account, and the page of one account. The local `view` picks the page, while the accounts
 * come from the mail store. Leaving by the back button, a cancel or the close button first ends
 * the open forms, so that what was typed and not saved does not come back. A finished save takes
 * another path: it returns to the list without ending the forms from here.
 */
import { Mail } from 'lucide-react'
import { useState } from 'react'
import { endDrafts } from '~/foundation/drafts/drafts'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { endOpenForms } from '../end-with-dialog'
import type { MailHelpTopic } from '../help/topics'
import type { Notify } from '../notify'
import { SignatureHeaderEditor } from '../signature/SignatureHeaderEditor'
import { useMailStore } from '../store/mail-store'
import { lacksAccounts, selectedMailAccount } from '../store/state'
import { AccountList } from './AccountList'
import { AddMailAccountForm } from './account/AddMailAccountForm'
import { MailAccountSettings } from './account/MailAccountSettings'
import { AttachmentPolicyAdmin } from './policy/AttachmentPolicyAdmin'
import { ExemptSendLog } from './sent/ExemptSendLog'
import { SentShareLinksPanel } from './sent/SentShareLinksPanel'

interface MailSettingsDialogProps {
  notify: Notify
  onClose(): void
  onOpenHelp?(topic: MailHelpTopic): void
}

/**
 * Opening a page makes a new object, and showList relies on that identity to tell one opening from
 * another.
 */
type View = { kind: 'list' } | { kind: 'add' } | { kind: 'edit'; account: MailAccount }

const titles = { list: '메일 설정', add: '메일 계정 추가', edit: '계정 설정' }

export function MailSettingsDialog({ notify, onClose, onOpenHelp }: MailSettingsDialogProps) {
  const accountCount = useMailStore((state) => state.accounts.length)
  const shownAccount = useMailStore(selectedMailAccount)
  const afterAccountAdded = useMailStore((state) => state.afterAccountAdded)
  const hasNone = useMailStore(lacksAccounts)
  // The starting page is chosen at the first render alone; an account added or removed later does
  // not switch it.
  const [view, setView] = useState<View>({ kind: hasNone ? 'add' : 'list' })
  // What a save leaves may have been left already, for another account.
  const showList = () => setView((shown) => (shown === view ? { kind: 'list' } : shown))
  // Without accounts the add form has no list to go back to, so its cancel closes the dialog
  // instead.
  const hasWayBack = view.kind === 'edit' || (view.kind === 'add' && accountCount > 0)

  function back() {
    endOpenForms()
    showList()
  }
  function close() {
    endOpenForms()
    // An account's page has taken the place of the list with its forms.
    if (view.kind !== 'list') endDrafts('mail-settings:')
    onClose()
  }

  // A save of account A may finish after A's page was left and B's was opened. The `view` held
  // here is then A's object and not the one shown, so B's page stays; the store is told of the
  // saved account either way.
  function takeSaved(account: MailAccount) {
    showList()
    void afterAccountAdded(account)
  }

  return (
    <PageDialog
      title={titles[view.kind]}
      note={view.kind === 'list' ? `계정 ${accountCount}개` : 'IMAP/POP3 수신 · SMTP 발신 · 비밀번호 AES-256 암호화'}
      icon={<Mail size={18} />}
      back={hasWayBack ? { label: '뒤로', onBack: back } : undefined}
      size="max-h-vh-88 w-150"
      closeOnKeys={false}
      onClose={close}
    >
      <div key={view.kind} className="min-h-0 overflow-y-auto p-5 narrow:p-4">
        {view.kind === 'add' && (
          <AddMailAccountForm notify={notify} onAdded={showList} onCancel={hasWayBack ? back : close} onOpenHelp={onOpenHelp} />
        )}
        {view.kind === 'edit' && (
          <MailAccountSettings account={view.account} notify={notify} onSaved={takeSaved} onCancel={back} onOpenHelp={onOpenHelp} />
        )}
        {view.kind === 'list' && (
          <div className="divide-y divide-line *:py-5 *:first:pt-0 *:last:pb-0">
            <AccountList
              onAdd={() => setView({ kind: 'add' })}
              onEdit={(account) => setView({ kind: 'edit', account })}
              onOpenHelp={onOpenHelp}
            />
            {shownAccount && <SignatureHeaderEditor kind="header" account={shownAccount} notify={notify} />}
            {shownAccount && <SignatureHeaderEditor kind="signature" account={shownAccount} notify={notify} />}
            <SentShareLinksPanel notify={notify} />
            <ExemptSendLog />
            <AttachmentPolicyAdmin notify={notify} />
          </div>
        )}
      </div>
    </PageDialog>
  )
}
