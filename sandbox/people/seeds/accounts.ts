import type { Person } from '../types'

const day = 86_400_000

/** Accounts that take no part in the company's conversations: one in every status and of every type that the colleagues lack. */
export function furtherAccounts(now: number): Person[] {
  const account = (tag: string, name: string, role: string, more: Partial<Person>): Person => ({
    tag,
    name,
    email: `${tag}@brevant.example`,
    role,
    team: '',
    kind: 'internal',
    lastSeenAt: now - 30 * day,
    ...more,
  })
  return [
    account('yesol.tak', '탁예솔', '입사 예정', { status: 'invited' }),
    account('taeho.bong', '봉태호', '휴직', { status: 'suspended' }),
    account('sora.pyeon', '편소라', '계약 종료', { status: 'deactivated' }),
    account('sys.backup', '백업 작업', '시스템 계정', { accountType: 'system', email: '' }),
    account('svc.gate', '출입 게이트', '서비스 계정', { accountType: 'service', email: '' }),
    account('qa.check', '검수용 계정', '테스트 계정', { accountType: 'test' }),
  ]
}
