/*
 * Edits one stored account: its name, protocol, servers and password. The password has a draft of
 * its own beside that of the other fields, and `edits` joins both for the checks and the patch. A
 * submit passes the number check in AccountForm, then a confirmation if the protocol changes, then
 * the save, which sends the differences and hands the server's answer to onSaved. Leaving the page
 * ends both drafts unless a save is running.
 */
import { KeyRound, UserRound } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraftInMemory } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { mustRead } from '~/platform/bridge/json-fields'
import { type MailAccount, readMailAccount } from '~/platform/bridge/tool-records/mail'
import { useEndWithDialog } from '../../end-with-dialog'
import type { MailHelpTopic } from '../../help/topics'
import type { Notify } from '../../notify'
import { isPop3Account, mailApi } from '../../service'
import { accountFieldsOf, accountPatch, canSave, switchProtocol } from './account-changes'
import { AccountForm, AccountFormField, ProtocolChoice, ServerRows } from './FormPieces'
import { mailFailureText } from './mail-error'

interface MailAccountSettingsProps {
  account: MailAccount
  notify: Notify
  /** Gets the account as the server has stored it. */
  onSaved(account: MailAccount): void
  onCancel(): void
  onOpenHelp?(topic: MailHelpTopic): void
}

/**
 * The extra warning goes by how the account is stored, not by what was chosen: mail already
 * downloaded by POP3 may be missing on the server and can't be fetched again.
 */
function confirmProtocolChange(account: MailAccount): Promise<boolean> {
  const loss = isPop3Account(account) ? '※ POP3로 내려받아 보관 중이던 메일 중 원본 서버에 없는 것은 사라집니다.\n' : ''
  return askConfirmation({
    title: '수신 방식을 변경하면 이 계정의 로컬 캐시(메일 목록·보관 첨부)가 초기화되고 서버에서 다시 동기화됩니다.',
    description: `${loss}계속할까요?`,
  })
}

export function MailAccountSettings({ account, notify, onSaved, onCancel, onOpenHelp }: MailAccountSettingsProps) {
  // The key holds the account's id, so that unsaved edits of two accounts do not mix.
  const draft = useRecordDraft(`mail-account:${account.id}`, accountFieldsOf(account))
  const [password, setPassword, endPassword] = useDraftInMemory(`mail-account-password:${account.id}`, '')
  const { change } = draft
  const edits = { ...draft.fields, password }
  // Compared with the stored protocol, so switching and then switching back removes both the
  // notice and the question.
  const changesProtocol = edits.protocol !== account.protocol

  const save = useAction(
    async () => {
      // The patch holds just what differs from `account`, so a password left empty is not sent.
      const saved = mustRead(readMailAccount, await mailApi().accounts.update(account.id, accountPatch(account, edits)))
      notify('계정 설정을 저장했습니다', 'success')
      onSaved(saved)
      // `draft.changes` and `password` are the values this closure was made with, so both drafts
      // are told what was sent and not what was typed since.
      draft.end(draft.changes)
      endPassword(password)
    },
    { onFailure: (failure) => notify(`저장 실패: ${mailFailureText(failure)}`, 'error') },
  )

  async function submit() {
    // An unchanged protocol needs no question. Declining it saves nothing and leaves the edits in
    // the form.
    if (!changesProtocol || (await confirmProtocolChange(account))) await save.run()
  }

  useEndWithDialog(() => {
    // A running save may still fail, and the edits are needed then; if it succeeds, it ends the
    // drafts itself.
    if (save.isBusy) return
    draft.end()
    endPassword()
  })

  const buttons = (
    <>
      <Button onClick={onCancel}>취소</Button>
      <Button type="submit" variant="primary" disabled={!canSave(account, edits)} busy={save.isBusy}>
        저장
      </Button>
    </>
  )

  return (
    <AccountForm onSubmit={() => void submit()} buttons={buttons} assurance="저장 전 서버가 실제 로그인으로 설정을 검증합니다">
      <DraftNotice draft={draft} />
      <div>
        <p className="font-semibold text-ink text-reading">{account.email}</p>
        <p className="text-muted text-small">사용자명 {account.username} · 비밀번호는 변경할 때만 입력</p>
      </div>
      <AccountFormField
        label="표시 이름"
        icon={<UserRound size={16} />}
        value={edits.display_name}
        onChange={(display_name) => change({ display_name })}
      />
      <ProtocolChoice protocol={edits.protocol} onChange={(protocol) => change(switchProtocol(edits, protocol))} onOpenHelp={onOpenHelp} />
      {changesProtocol && (
        <NoticeStrip level="warn">
          수신 방식을 바꾸면 로컬 캐시(메일 목록·보관 첨부)가 초기화되고 서버에서 다시 동기화됩니다.
          {isPop3Account(account) && ' POP3로 보관 중이던 메일 중 원본 서버에 없는 것은 사라집니다.'}
        </NoticeStrip>
      )}
      <ServerRows protocol={edits.protocol} imap={edits.imap} smtp={edits.smtp} onChange={change} />
      <AccountFormField
        label="비밀번호"
        icon={<KeyRound size={16} />}
        optional
        type="password"
        autoComplete="new-password"
        placeholder="변경할 때만 입력"
        value={edits.password}
        onChange={setPassword}
      />
    </AccountForm>
  )
}
