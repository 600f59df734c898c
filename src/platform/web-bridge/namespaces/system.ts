/*
 * Reads the server's status and sends diagnostics reports, with a fixed, nearly empty report for
 * the web.
 */
import type { DiagnosticsBridge, SystemBridge } from '~/platform/bridge/namespaces/system'
import { restGet, restPost } from '~/platform/rest'

export const system: SystemBridge = {
  status: () => restGet('/api/v1/system/status'),
}

export const diagnostics: DiagnosticsBridge = {
  // Sends no request: logs and settings stay empty here, and the caller passes a report to
  // `submit` separately.
  collect: async () => ({ app_version: 'web', platform: 'web', recent_logs: [], settings_redacted: {} }),
  submit: (report) => restPost('/api/v1/diagnostics', report),
}
