/*
 * Defines the categories a user can choose for a bug report and builds the object to send from the
 * user's text, the diagnostics of the host, the breadcrumbs and a few fields of the store. The
 * building is a pure mapping: it fetches and sends nothing itself.
 */
import type { AppData } from '~/foundation/store/state'
import type { DiagnosticsReport } from '~/platform/bridge/namespaces/system'
import type { Breadcrumb } from './breadcrumbs'

/** The first one is chosen until the user says otherwise. */
export const bugReportCategories = [
  { value: 'other', label: '일반 / 기타' },
  { value: 'message', label: '메시지 / 채널' },
  { value: 'voice-call', label: '음성통화' },
  { value: 'tasks', label: '할일 / 요청' },
  { value: 'ui', label: 'UI / 화면 깨짐' },
  { value: 'crash', label: '앱 충돌 / 멈춤' },
] as const

/**
 * Derived from the list, so a new entry there widens this type too. Without "as const" it would be
 * any string.
 */
export type BugReportCategory = (typeof bugReportCategories)[number]['value']

interface BugReport {
  text: string
  category: BugReportCategory
  diagnostics: DiagnosticsReport
  breadcrumbs: Breadcrumb[]
  state: Pick<AppData, 'settings' | 'connection' | 'currentChannel' | 'currentPlugin'>
}

/** What is sent: never messages, files, passwords or tokens. */
export function toDiagnosticReport({ text, category, diagnostics, breadcrumbs, state }: BugReport) {
  // Fields are named one by one instead of spread, so a new field in the diagnostics does not
  // travel along until it is added here.
  return {
    user_message: text.trim(),
    category,
    app_version: diagnostics.app_version,
    platform: diagnostics.platform,
    os_version: diagnostics.os_version,
    framework_version: diagnostics.framework_version,
    arch: diagnostics.arch,
    recent_logs: diagnostics.recent_logs,
    breadcrumbs,
    context: {
      server_url: state.settings?.server_url,
      user_kind: state.settings?.user_kind,
      ws_state: state.connection,
      current_channel: state.currentChannel,
      current_plugin: state.currentPlugin,
      settings_redacted: diagnostics.settings_redacted,
      screen: globalThis.screen && { width: screen.width, height: screen.height, scaleFactor: devicePixelRatio },
    },
    include_email: false,
  }
}
