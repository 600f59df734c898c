import type { Subscribe } from '../../events'

export type SshAuth = { method: 'password'; password: string } | { method: 'key'; privateKey: string; passphrase?: string }

export interface SshSession {
  id: string
  host: string
  port: number
  user: string
  /** "connecting", "awaiting-hostkey", "connected", "closed" or "error". */
  state: string
}

export interface HostKeyQuestion {
  kind: 'tofu' | 'changed'
  keyType: string
  fingerprint: string
  previousFingerprints?: string[]
}

/** A command that ran on a server, with its output; secrets are masked by the host. */
export type CommandRecord = unknown
export type CommandAnalysis = unknown

export interface CommandDanger {
  kind: string
}

interface Server {
  host: string
  port: number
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
  openInWindow(request: Server & { user: string; auth: SshAuth; label: string; cols: number; rows: number }): Promise<unknown>
  listSessions(): Promise<SshSession[]>
  getStatus(
    sessionId: string,
  ): Promise<{ exists: boolean; error?: string | null; pendingPrompt?: HostKeyQuestion | null } & Partial<Omit<SshSession, 'id'>>>
  write(sessionId: string, data: string): Promise<unknown>
  resize(sessionId: string, columns: number, rows: number): Promise<unknown>
  close(sessionId: string): Promise<unknown>
  approveHostKey(request: { sessionId: string }): Promise<unknown>
  rejectHostKey(request: { sessionId: string }): Promise<unknown>
  /** Lets a held-back typed command run, or drops it. */
  confirmDangerous(sessionId: string, run: boolean): Promise<unknown>
  /** A command that the host's danger check flags runs only with `confirmedDangerous`. */
  exec(
    sessionId: string,
    command: string,
    options?: { confirmedDangerous?: boolean },
  ): Promise<
    { blocked: true; flags: CommandDanger[] } | { blocked?: false; ok: boolean; error?: string; exitCode?: number; recordId?: string }
  >
  recordings: {
    query(
      filter: Server & { sessionId?: string; text?: string; onlyFailures?: boolean; limit?: number },
    ): Promise<{ records: CommandRecord[]; truncatedScan?: boolean }>
    stats(server: Server): Promise<{ total: number; failures: number; analyzed: number; criticalRisks: number }>
    analyze(request: Server & { id: string }): Promise<CommandAnalysis>
    config: {
      get(): Promise<RecordingConfig>
      set(change: Partial<RecordingConfig>): Promise<RecordingConfig>
    }
  }
  onData: Subscribe<{ sessionId: string; data: string }>
  onState: Subscribe<{ sessionId: string; error?: string | null } & Omit<SshSession, 'id'>>
  onCommand: Subscribe<Server & Record<string, unknown>>
  onCommandAnalysis: Subscribe<Server & { sessionId: string; analysis: CommandAnalysis }>
  onCommandBlocked: Subscribe<{ sessionId: string; command: string; flags: CommandDanger[] }>
  onHostKeyTofu: Subscribe<Server & { sessionId: string; keyType: string; fingerprint: string }>
  onHostKeyChanged: Subscribe<Server & { sessionId: string; keyType: string; fingerprint: string; previousFingerprints: string[] }>
}
