/*
 * Answers the application's basic facts and a fuller report with recent log lines and settings.
 * Platform and architecture are those of the Node process that runs the host, while the rest is
 * read anew at each call.
 */
import { hostname, release } from 'node:os'
import type { AppInfo } from '~/platform/bridge/core'
import type { DiagnosticsReport } from '~/platform/bridge/namespaces/system'
import type { Desktop } from '../../process/desktop'

const frameworkVersion = 'sandbox'

/** What this installation tells about itself. */
export function members({ application, address, keychain, logLines }: Desktop) {
  const { platform, arch } = process
  return {
    getAppInfo: (): AppInfo => ({
      platform,
      arch,
      version: application.version,
      hostname: hostname(),
      user_data_path: `${address}/desktop/folder/`,
      framework_version: frameworkVersion,
      runtime_version: process.versions.node,
    }),
    // `device_key` stands after the spread on purpose: the later property wins, so the mask
    // replaces the real key.
    collect: (): DiagnosticsReport => ({
      app_version: application.version,
      platform,
      os_version: release(),
      arch,
      framework_version: frameworkVersion,
      recent_logs: logLines(),
      // The device's key opens nothing by itself, but it is nobody's business either.
      settings_redacted: { ...keychain.settings(), device_key: '***' },
    }),
  }
}
