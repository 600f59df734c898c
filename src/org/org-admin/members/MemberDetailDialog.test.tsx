import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { holderOf, standInIam } from '../testing/stand-in-iam'
import { MemberDetailDialog } from './MemberDetailDialog'

function show(answer: unknown, ...keys: string[]) {
  const onClose = vi.fn()
  standInIam({ 'GET /members/kim': answer })
  render(<MemberDetailDialog tag="kim" me={holderOf(...keys)} roles={[]} grades={['사원']} onClose={onClose} onChanged={vi.fn()} />)
  return onClose
}

const member = (fields = {}) => ({ member: { user_tag: 'kim', status: 'active', ...fields } })

test.each([
  ['members.role.assign', {}, ['부여할 역할']],
  ['members.edit', {}, ['직급', '계정 유형']],
  ['members.edit', { employee_ref: 'B7' }, ['계정 유형']],
  ['members.deactivate', {}, ['상태']],
  ['members.deactivate', { status: 'departed' }, []],
])('%s over %j offers %j', async (key, fields, offered) => {
  // The text 권한 없음 is rendered only after the detail has loaded, so an empty list of fields cannot
  // pass just because the dialog is still loading.
  show(member(fields), key)
  await screen.findByText('권한 없음')
  expect(screen.queryAllByRole('combobox').map((field) => field.getAttribute('aria-label'))).toEqual(offered)
})

// With 사원 as the one grade passed in, a stored 매니저 gives the entries '', 사원, 매니저, the last one
// selected.
test('what is stored but not on offer stands last, chosen', async () => {
  show(member({ status: 'frozen', grade: '매니저', account_type: 'guest' }), 'members.edit', 'members.deactivate')
  const fields = await screen.findAllByRole<HTMLSelectElement>('combobox')
  expect(fields.map((field) => [field.value, field.lastElementChild?.textContent])).toEqual([
    ['frozen', 'frozen'],
    ['매니저', '매니저'],
    ['guest', '외부 게스트'],
  ])
})

test('a member who cannot be loaded closes the dialog', async () => {
  const onClose = show(new Response('', { status: 404 }))
  await waitFor(() => expect(onClose).toHaveBeenCalled())
})

test('a refused change shows what a colleague has made of the member', async () => {
  const answers: Record<string, unknown> = {
    'GET /members/kim': member(),
    'PATCH /members/kim': Response.json({ error: '먼저 재입사 처리해야 합니다.' }, { status: 409 }),
  }
  standInIam(answers)
  render(<MemberDetailDialog tag="kim" me={holderOf('members.deactivate')} roles={[]} grades={[]} onClose={vi.fn()} onChanged={vi.fn()} />)
  const status = await screen.findByRole('combobox', { name: '상태' })
  // Swapped after the first load, so the button 재입사 can only appear if the refused PATCH leads to
  // a second GET.
  answers['GET /members/kim'] = member({ status: 'departed' })
  fireEvent.change(status, { target: { value: 'suspended' } })
  await screen.findByRole('button', { name: '재입사' })
})
