import { fireEvent, render, screen, within } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readMailAccount } from '~/platform/bridge/tool-records/mail'
import { AddMailAccountForm } from './AddMailAccountForm'
import { type AccountEdits, accountFieldsOf, accountPatch, canSave, switchProtocol } from './account-changes'
import { MailAccountSettings } from './MailAccountSettings'
import { cleanMailError } from './mail-error'
import { accountRequest, blankAccount, withEmail, withProtocol, withProvider } from './new-account'

/**
 * No protocol is given and the reader makes it IMAP, which the patch cases rest on: going to POP3
 * counts as a change and coming back does not.
 */
const account = mustRead(readMailAccount, {
  id: 'a',
  display_name: '지우',
  imap: { host: 'in.example', port: 993, secure: true },
  smtp: { host: 'out.example', port: 465, secure: 'ssl' },
})
const edits = { ...accountFieldsOf(account), password: '' }
/**
 * switchProtocol gives just the protocol and the incoming server, so the other edits are carried
 * over here.
 */
const switched = (before: AccountEdits, protocol: 'imap' | 'pop3') => ({ ...before, ...switchProtocol(before, protocol) })
const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } })

// The wrapping is removed when the text starts with it, up to and including the HTTP status; the
// same words after other text stay. A missing text reads as empty.
test.each([
  ["Error invoking remote method 'mail:add': error: 메일: HTTP 400: 거부됨 ", '거부됨'],
  ['서버 Error: HTTP 500: 그대로', '서버 Error: HTTP 500: 그대로'],
  [undefined, ''],
])('the error %s reads "%s"', (text, cleaned) => expect(cleanMailError(text)).toBe(cleaned))

// Host and port are judged separately: a typed port 1993 stays while the host still becomes the
// preset's POP3 one, and the other way round.
test.each([
  ['the preset’s', {}, { host: 'pop.gmail.com', port: 995 }],
  ['a typed host', { host: 'own.example' }, { host: 'own.example', port: 995 }],
  ['a typed port', { port: 1993 }, { host: 'pop.gmail.com', port: 1993 }],
])('switching a new account to POP3 with %s', (_, typed, server) => {
  const form = withProvider(blankAccount, 'gmail')
  expect(withProtocol({ ...form, imap: { ...form.imap, ...typed } }, 'pop3').imap).toMatchObject(server)
})

test('a new account is named after its address, keeps its password as typed, and may have a user name of its own', () => {
  // Blanks around the address are dropped and a blank name gives way to the address, but the
  // blanks in the password stay, since they may belong to it.
  const form = { ...withEmail(blankAccount, ' a@b.example '), password: ' p ', displayName: ' ' }
  expect(accountRequest(form)).toMatchObject({ display_name: 'a@b.example', username: 'a@b.example', password: ' p ' })
  // With signing in by address switched off, the user name keeps the former address when a new one
  // is typed.
  const renamed = { ...form, ...withEmail({ ...form, signsInWithEmail: false }, 'c@b.example') }
  expect(accountRequest(renamed)).toMatchObject({ email: 'c@b.example', username: 'a@b.example' })
})

// Going to POP3 and back moves the port from 993 to 995 to 993 and leaves an empty patch. The last
// two cases do have something in their patch and still can't be saved, because a field is
// incomplete.
test.each<[string, AccountEdits, object, boolean]>([
  ['the protocol switched and back', switched(switched(edits, 'pop3'), 'imap'), {}, false],
  ['POP3', switched(edits, 'pop3'), { protocol: 'pop3', imap: { ...account.imap, port: 995 } }, true],
  ['a password', { ...edits, password: 'p' }, { password: 'p' }, true],
  ['a blank name', { ...edits, display_name: ' ', password: 'p' }, { password: 'p' }, false],
  ['an emptied port', { ...edits, smtp: { ...edits.smtp, port: 0 } }, { smtp: { ...edits.smtp, port: 0 } }, false],
])('the patch for %s', (_, edited, patch, isSaved) => {
  expect(accountPatch(account, edited)).toEqual(patch)
  expect(canSave(account, edited)).toBe(isSaved)
})

test('a port that can’t be read stops the save, and the test of a new connection', async () => {
  const [update, tested, notify] = [vi.fn(async () => account), vi.fn(async () => ({})), vi.fn()]
  standInApi({ mail: { accounts: { update, test: tested } } })
  // The text 58T can't be read as a number. The group is found by its label, which includes the
  // security tag.
  const typePort = () => type(within(screen.getByRole('group', { name: '보내는 메일 (SMTP) SSL' })).getByLabelText('포트'), '58T')
  // The id b gives this form drafts of its own, apart from those of account a in the next test.
  const saved = render(<MailAccountSettings account={{ ...account, id: 'b' }} notify={notify} onSaved={vi.fn()} onCancel={vi.fn()} />)
  // A changed name makes the patch non-empty, so the save button is enabled and the port is what
  // stops the save.
  type(screen.getByLabelText(/표시 이름/), '지우 한')
  typePort()
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  // The check runs in AccountForm, whose action has no failure handler of its own, and the message
  // arrives as a toast. The connection test further down hands its failure to notify instead.
  await vi.waitFor(() => expect(getToasts()).toMatchObject([{ message: expect.stringContaining('숫자를 읽을 수 없습니다') }]))
  saved.unmount()

  render(<AddMailAccountForm notify={notify} onAdded={vi.fn()} onCancel={vi.fn()} />)
  type(screen.getByLabelText('이메일 주소'), 'a@b.example')
  type(screen.getByLabelText('비밀번호'), 'p')
  fireEvent.click(screen.getByRole('button', { name: /서버 설정/ }))
  typePort()
  fireEvent.click(screen.getByRole('button', { name: '연결 테스트' }))
  await vi.waitFor(() => expect(notify).toHaveBeenCalledWith(expect.stringContaining('숫자를 읽을 수 없습니다'), 'error'))
  // Joins the calls of both mocks: neither request was made.
  expect([update, tested].flatMap(({ mock }) => mock.calls)).toEqual([])
})

test('another SMTP port is shown and sent as STARTTLS, and nothing else is sent', async () => {
  const update = vi.fn(async () => account)
  const onSaved = vi.fn()
  standInApi({ mail: { accounts: { update } } })
  render(<MailAccountSettings account={account} notify={vi.fn()} onSaved={onSaved} onCancel={vi.fn()} />)

  // The group is looked up under its former name; once the port is 587 the same group is named
  // STARTTLS.
  type(within(screen.getByRole('group', { name: '보내는 메일 (SMTP) SSL' })).getByLabelText('포트'), '587')
  expect(screen.getByRole('group', { name: '보내는 메일 (SMTP) STARTTLS' })).toBeTruthy()
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalled())
  expect(update).toHaveBeenCalledWith('a', { smtp: { host: 'out.example', port: 587, secure: 'starttls' } })
})

test('a failed add blames the incoming server and keeps what the test said of the outgoing one', async () => {
  const test = async () => ({ imap: { ok: true }, smtp: { ok: true } })
  standInApi({ mail: { accounts: { test, add: () => Promise.reject(new Error('메일: 거부됨')) } } })
  render(<AddMailAccountForm notify={vi.fn()} onAdded={vi.fn()} onCancel={vi.fn()} />)
  type(screen.getByLabelText('이메일 주소'), 'a@b.example')
  type(screen.getByLabelText('비밀번호'), 'p')

  // The test has to pass first: the submit button is then named 계정 추가, which the next line waits
  // for.
  fireEvent.click(screen.getByRole('button', { name: '연결 테스트' }))
  fireEvent.click(await screen.findByRole('button', { name: '계정 추가' }))
  await screen.findByText('거부됨')
  // The incoming row went from connected to the error, without its 메일: prefix, while the outgoing
  // row kept the verdict of the test.
  expect(screen.getAllByRole('listitem').map((row) => row.textContent)).toEqual(['받는 메일 (IMAP)거부됨', '보내는 메일 (SMTP)연결됨'])
})
