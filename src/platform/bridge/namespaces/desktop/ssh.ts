/*
 * Describes terminal sessions as the page drives them: requests go out as promises, while output,
 * state changes and questions come back through subscriptions carrying a `sessionId`. A host key
 * question arrives by `onHostKeyTofu` or `onHostKeyChanged`, and `approveHostKey` or
 * `rejectHostKey` answers it. A held-back typed command shows up in `onCommandBlocked` and waits
 * for `confirmDangerous`, whereas `exec` reports the same in its own result.
 */
import type { Subscribe } from '../../events'
import type { CommandAnalysis, CommandRecord } from '../../tool-records/ssh'

/**
 * Check `method` first: it decides whether `password` or `privateKey` exists on the value.
 */
export type SshAuth = { method: 'password'; password: string } | { method: 'key'; privateKey: string; passphrase?: string }

export interface SshSession {
  id: string
  host: string
  port: number
  user: string
  state: SshState
}

export type SshState = 'connecting' | 'awaiting-hostkey' | 'connected' | 'closed' | 'error'

/**
 * "tofu" stands for trust on first use; "changed" means the key differs from earlier ones, which
 * `previousFingerprints` can list.
 */
export interface HostKeyQuestion {
  kind: 'tofu' | 'changed'
  keyType: string
  fingerprint: string
  previousFingerprints?: string[]
}

export interface CommandDanger {
  kind: string
}

/** What became of a command that was not typed: held back until it is confirmed, or run and recorded. */
type ExecResult =
  | { blocked: true; flags: CommandDanger[] }
  | { blocked?: false; ok: boolean; error?: string; exitCode?: number | null; recordId?: string | null }

export interface SshServer {
  host: string
  port: number
}

export interface RecordStats {
  total: number
  failures: number
  analyzed: number
  criticalRisks: number
}

export interface RecordingConfig {
  recordingEnabled: boolean
  autoAnalyze: boolean
  blockDangerous: boolean
}

export interface SshBridge {
  credAvailable(): Promise<{ available: boolean }>
  /** The credential as a text that can be stored and does not reveal it. */
  wrapCredential(auth: SshAuth): Promise<string>
  unwrapCredential(wrapped: string): Promise<SshAuth>
  openInWindow(request: SshServer & { user: string; auth: SshAuth; label: string; cols: number; rows: number }): Promise<unknown>
  listSessions(): Promise<SshSession[]>
  /**
   * Only `exists` is certain to be there. A window that missed the host key event can still find
   * the question in `pendingPrompt`.
   */
  getStatus(
    sessionId: string,
  ): Promise<{ exists: boolean; error?: string | null; pendingPrompt?: HostKeyQuestion | null } & Partial<Omit<SshSession, 'id'>>>
  write(sessionId: string, data: string): Promise<unknown>
  /**
   * Columns come before rows; both are plain numbers, so a swapped call still compiles.
   */
  resize(sessionId: string, columns: number, rows: number): Promise<unknown>
  close(sessionId: string): Promise<unknown>
  approveHostKey(request: { sessionId: string }): Promise<unknown>
  rejectHostKey(request: { sessionId: string }): Promise<unknown>
  /** Lets a held-back typed command run, or drops it. */
  confirmDangerous(sessionId: string, run: boolean): Promise<unknown>
  /** A command that the host's danger check flags runs only with `confirmedDangerous`. */
  exec(sessionId: string, command: string, options?: { confirmedDangerous?: boolean }): Promise<ExecResult>
  recordings: {
    /**
     * Host and port are required even when `sessionId` narrows the search.
     */
    query(
      filter: SshServer & { sessionId?: string; text?: string; onlyFailures?: boolean; limit?: number },
    ): Promise<{ records: CommandRecord[]; truncatedScan?: boolean }>
    stats(server: SshServer): Promise<RecordStats>
    analyze(request: SshServer & { id: string }): Promise<CommandAnalysis>
    config: {
      get(): Promise<RecordingConfig>
      /**
       * Takes just the fields to change, such as `{ autoAnalyze: true }`, and answers with the
       * whole configuration.
       */
      set(change: Partial<RecordingConfig>): Promise<RecordingConfig>
    }
  }
  onData: Subscribe<{ sessionId: string; data: string }>
  /**
   * Unlike `getStatus`, each event carries host, port, user and state in full.
   */
  onState: Subscribe<{ sessionId: string; error?: string | null } & Omit<SshSession, 'id'>>
  onCommand: Subscribe<SshServer & CommandRecord & { sessionId: string }>
  /**
   * `analysis` can be absent, so check it before reading.
   */
  onCommandAnalysis: Subscribe<SshServer & { sessionId: string; analysis?: CommandAnalysis }>
  onCommandBlocked: Subscribe<{ sessionId: string; command: string; flags: CommandDanger[] }>
  onHostKeyTofu: Subscribe<SshServer & { sessionId: string; keyType: string; fingerprint: string }>
  onHostKeyChanged: Subscribe<SshServer & { sessionId: string; keyType: string; fingerprint: string; previousFingerprints: string[] }>
}
