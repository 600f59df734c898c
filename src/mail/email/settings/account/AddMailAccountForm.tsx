/*
 * Collects a new mail account, lets its connection be tested and adds it. What is typed lives in
 * two drafts, one for the fields and one for the password, joined into `form` for checks and
 * requests. A change of login clears the test result and makes a test still under way count for
 * nothing. A passed test is not required: testing and adding both need just a ready form, and a
 * failed add writes into the same verdict rows. After an add the store is told first, then the
 * drafts end and the caller leaves the page.
 */
import { AtSign, Check, ChevronDown, ChevronRight, KeyRound, UserRound } from 'lucide-react'
import { useState } from 'react'
import { createStaleGuard } from '~/foundation/async/stale-guard'
import { useAction } from '~/foundation/async/use-action'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { isValidEmail } from '~/foundation/text/email-address'
import { mustRead } from '~/platform/bridge/json-fields'
import { readMailAccount } from '~/platform/bridge/tool-records/mail'
import { type MailConnectionTestResult, readConnectionTestResult } from '~/platform/bridge/tool-records/mail-settings'
import { useEndWithDialog } from '../../end-with-dialog'
import type { MailHelpTopic } from '../../help/topics'
import type { Notify } from '../../notify'
import { mailApi } from '../../service'
import { useMailStore } from '../../store/mail-store'
import { AccountForm, AccountFormField, ConnectionTestRow, incomingTitle, outgoingTitle, ProtocolChoice, ServerRows } from './FormPieces'
import { mailFailureText } from './mail-error'
import { accountRequest, blankAccount, isReady, type NewAccountFields, withEmail, withProtocol, withProvider } from './new-account'
import { mailProviderPresets, type Provider, protocolNames } from './servers'

interface AddMailAccountFormProps {
  notify: Notify
  onAdded(): void
  onCancel(): void
  onOpenHelp?(topic: MailHelpTopic): void
}

/**
 * `as const` keeps the keys literal, so that a chosen tab is typed as a provider and not as any
 * string.
 */
const providers = (['ecount', 'gmail'] as const).map((key) => ({ key, label: mailProviderPresets[key].label }))
/**
 * Fills the outgoing row when an add fails and there is no test result to keep.
 */
const untested = { ok: false, error: '확인 안 됨 — "연결 테스트"로 확인' }
/**
 * Needs both servers: an accepted incoming server with a refused outgoing one does not pass, nor
 * does a missing result.
 */
const hasPassed = (result: MailConnectionTestResult | null) => result?.imap.ok && result.smtp.ok

export function AddMailAccountForm({ notify, onAdded, onCancel, onOpenHelp }: AddMailAccountFormProps) {
  const hasAccounts = useMailStore((state) => state.accounts.length > 0)
  const afterAccountAdded = useMailStore((state) => state.afterAccountAdded)
  const [fields, setForm, endForm] = useDraft('mail-account:new', blankAccount)
  // The password is kept out of the draft above, under a key of its own and with the in-memory
  // hook.
  const [password, setPassword, endPassword] = useDraftInMemory('mail-account-password:new', '')
  // For reading. Changes are built from `fields` instead, so that the password does not slip into
  // the draft of the other fields.
  const form = { ...fields, password }
  const [result, setResult] = useState<MailConnectionTestResult | null>(null)
  // The initializer runs once, so the renders share one guard; with a new guard in each render, an
  // older test could not be found outdated.
  const [tests] = useState(createStaleGuard)
  const ready = isReady(form)

  /** For the changes after which the last test says nothing any more. */
  function forgetTest() {
    setResult(null)
    // A test still waiting for its answer then finds isLatest() false and says nothing.
    tests.invalidate()
  }
  // Provider, protocol and address changes go through here. The password is held in another draft,
  // so its field calls forgetTest by itself.
  function changeLogin(changed: NewAccountFields) {
    setForm(changed)
    forgetTest()
  }
  function endDraft() {
    endForm()
    endPassword()
  }

  const test = useAction(
    async () => {
      // The test button does not submit, so the check in AccountForm is not run for it. An
      // unreadable port ends in onFailure, before any request is made.
      requireReadFields()
      setResult(null)
      // Taken before the request, so that a change of login or a newer test during the wait is
      // noticed after it.
      const isLatest = tests.begin()
      const tested = readConnectionTestResult(await mailApi().accounts.test(accountRequest(form)))
      // An outdated answer sets no result and gives no notice, good or bad.
      if (!isLatest()) return
      setResult(tested)
      if (hasPassed(tested)) notify('연결 확인됨 — 추가할 수 있어요', 'success')
      else notify('연결 실패 — 설정·비밀번호를 확인하세요', 'warn')
    },
    { onFailure: (failure) => notify(`테스트 오류: ${mailFailureText(failure)}`, 'error') },
  )

  const add = useAction(
    async () => {
      // If the request is refused, the steps below are skipped: the drafts stay and the form can
      // be corrected and sent again.
      const account = mustRead(readMailAccount, await mailApi().accounts.add(accountRequest(form)))
      await afterAccountAdded(account)
      notify(`${account.email} 연결됨`, 'success')
      // Both drafts end once the store has taken the account, so that the next opening of the form
      // starts blank. Leaving the page comes last.
      endDraft()
      onAdded()
    },
    {
      onFailure(failure) {
        const error = mailFailureText(failure)
        notify(`추가 실패: ${error}`, 'error')
        // The error is put on the incoming server. After a passed test the rows then read error
        // and connected; with no test before, the outgoing row says that it is unconfirmed.
        // hasPassed turns false with it, so the submit button goes back to its shorter label.
        setResult((previous) => ({ imap: { ok: false, error }, smtp: previous?.smtp ?? untested }))
      },
    },
  )

  // While an add is running the drafts are kept, as it may still fail; if it succeeds, it ends
  // them itself.
  useEndWithDialog(() => add.isBusy || endDraft())

  // Cancel appears once an account exists. The last button submits the form and so passes through
  // AccountForm, while the test button runs its action directly.
  const buttons = (
    <>
      <Button className="mr-auto" disabled={!ready} busy={test.isBusy} onClick={() => void test.run()}>
        연결 테스트
      </Button>
      {hasAccounts && <Button onClick={onCancel}>취소</Button>}
      <Button type="submit" variant="primary" disabled={!ready} busy={add.isBusy}>
        {hasPassed(result) ? '계정 추가' : '추가'}
      </Button>
    </>
  )

  return (
    <AccountForm onSubmit={() => void add.run()} buttons={buttons} assurance="TLS 암호화 연결 · 비밀번호 AES-256 봉인 저장">
      <ProviderChoice provider={form.provider} onChoose={(provider) => changeLogin(withProvider(fields, provider))} />
      <ProtocolChoice
        protocol={form.protocol}
        onChange={(protocol) => changeLogin(withProtocol(fields, protocol))}
        onOpenHelp={onOpenHelp}
      />
      {form.protocol === 'pop3' && (
        <NoticeStrip level="warn">
          POP3는 메일을 내려받아 보관하는 방식입니다 — 읽음·별표는 이 앱에서만 유지되고, 삭제는 서버에서 영구 삭제되며, 폴더는
          받은편지함·보낸편지함만 제공됩니다.
        </NoticeStrip>
      )}
      <AccountFormField
        label="이메일 주소"
        icon={<AtSign size={16} />}
        type="email"
        autoFocus
        placeholder="name@company.example"
        error={form.email && !isValidEmail(form.email) ? '형식을 확인하세요' : undefined}
        value={form.email}
        onChange={(email) => changeLogin(withEmail(fields, email))}
      />
      <AccountFormField
        label="비밀번호"
        icon={<KeyRound size={16} />}
        type="password"
        autoComplete="new-password"
        placeholder="메일 비밀번호"
        value={form.password}
        onChange={(typed) => {
          setPassword(typed)
          forgetTest()
        }}
      />
      <AccountFormField
        label="표시 이름"
        icon={<UserRound size={16} />}
        optional
        placeholder={form.email || '받는 사람에게 보일 이름'}
        value={form.displayName}
        onChange={(displayName) => setForm({ ...fields, displayName })}
      />
      <ServerSettings form={fields} onChange={(change) => setForm({ ...fields, ...change })} />
      {result && (
        <ul aria-label="연결 테스트 결과" className="divide-y divide-line rounded-8 border border-line px-3">
          <ConnectionTestRow label={incomingTitle(form.protocol)} verdict={result.imap} />
          <ConnectionTestRow label={outgoingTitle} verdict={result.smtp} />
        </ul>
      )}
    </AccountForm>
  )
}

/**
 * Picking a provider replaces login details in the parent, which also drops the last test result.
 */
function ProviderChoice({ provider, onChoose }: { provider: Provider; onChoose(provider: Provider): void }) {
  return (
    <FieldGroup label="제공자">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <SegmentedTabs size="md" items={providers} selected={provider} onSelect={onChoose} />
        {provider === 'ecount' && (
          <p className="flex items-center gap-1 text-emerald-700 text-small">
            <Check size={14} strokeWidth={2.5} />
            ECOUNT 서버가 자동 입력되었습니다
          </p>
        )}
      </div>
    </FieldGroup>
  )
}

/**
 * The server details start folded. Each edit goes up as a partial change and is merged into the
 * draft by the parent, so values taken over there survive folding. The user name field shows just
 * while signing in with the address is switched off.
 */
function ServerSettings({ form, onChange }: { form: NewAccountFields; onChange(change: Partial<NewAccountFields>): void }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="flex flex-col gap-3">
      <Button
        variant="plain"
        size="small"
        className="-ml-2.5 self-start"
        aria-expanded={isOpen}
        icon={isOpen ? <ChevronDown size={14} /> : <ChevronRight size={14} />}
        onClick={() => setOpen(!isOpen)}
      >
        서버 설정 ({protocolNames[form.protocol]} · SMTP)
      </Button>
      {isOpen && (
        <>
          <Checkbox
            label="사용자명을 이메일과 동일하게 사용"
            checked={form.signsInWithEmail}
            onChange={(signsInWithEmail) => onChange({ signsInWithEmail })}
          />
          {!form.signsInWithEmail && (
            <AccountFormField
              label="사용자명"
              autoCapitalize="none"
              value={form.username}
              onChange={(username) => onChange({ username })}
            />
          )}
          <ServerRows protocol={form.protocol} imap={form.imap} smtp={form.smtp} onChange={onChange} />
        </>
      )}
    </div>
  )
}
