import type { Login } from './records'

/** Opens every mailbox of the sandbox, until a test changes it for one. */
export const mailPassword = 'sandbox'

const knownHost = /^((imap|pop|smtp)\.gmail\.com|[\w.-]+\.example)$/i
const ports = { imap: [993, 143], pop3: [995, 110], smtp: [465, 587] }

interface Verdict {
  ok: boolean
  error?: string
}

/** What the two mail servers would say to the login. No server is asked: the hosts that exist are known by their names. */
export function tryLogin(login: Login, rightPassword: string): { imap: Verdict; smtp: Verdict } {
  const { email, username, password } = login
  const isRightUser = [email, email.split('@')[0]].includes(username.toLowerCase())

  function verdict({ host, port }: { host: string; port: number }, openPorts: number[]): Verdict {
    if (!knownHost.test(host)) return { ok: false, error: `서버를 찾을 수 없습니다 (${host})` }
    if (!openPorts.includes(port)) return { ok: false, error: `서버가 연결을 거부했습니다 (${host}:${port})` }
    if (!isRightUser || password !== rightPassword) return { ok: false, error: '사용자명 또는 비밀번호가 올바르지 않습니다' }
    return { ok: true }
  }

  return { imap: verdict(login.imap, ports[login.protocol]), smtp: verdict(login.smtp, ports.smtp) }
}
