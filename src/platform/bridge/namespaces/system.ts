import type { SystemStatus } from '../tool-records/system-status'

export interface SystemBridge {
  status(): Promise<SystemStatus>
}

/** What a problem report tells about this installation; secrets are masked by the host. */
export interface DiagnosticsReport {
  app_version: string
  platform: string
  os_version?: string
  arch?: string
  /** As in `AppInfo`. */
  framework_version?: string
  recent_logs: unknown[]
  settings_redacted: Record<string, unknown>
}

export interface DiagnosticsBridge {
  collect(): Promise<DiagnosticsReport>
  submit(report: object): Promise<{ id?: string }>
}
