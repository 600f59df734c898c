/** A main window opened for a single purpose, told by the page's query. */
type MainWindowRoute =
  | { kind: 'ssh'; sessionId: string; label: string }
  | { kind: 'capture-overlay'; displayId: string; sessionId: string }
  | { kind: 'mail-msg'; accountId: string; folder: string; uid: number; label: string }
  | { kind: 'mail-ai' }

/** None for the usual main window, which shows the app itself. */
export function readMainWindowRoute(address = globalThis.location?.href): MainWindowRoute | null {
  if (!address) return null
  const query = new URL(address).searchParams
  const text = (name: string) => query.get(name) ?? ''

  const sshSession = text('ssh-session')
  if (sshSession) return { kind: 'ssh', sessionId: sshSession, label: query.get('label') ?? sshSession }

  if (text('capture-overlay') === '1') return { kind: 'capture-overlay', displayId: text('display'), sessionId: text('session') }

  const mailAccount = text('mail-acc')
  if (mailAccount) {
    return {
      kind: 'mail-msg',
      accountId: mailAccount,
      folder: text('mail-folder') || 'INBOX',
      uid: Number(text('mail-uid')),
      label: text('label'),
    }
  }
  return text('mail-ai') === '1' ? { kind: 'mail-ai' } : null
}
