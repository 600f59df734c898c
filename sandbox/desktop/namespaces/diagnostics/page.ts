/*
 * Joins what the host process knows of the installation with what only the browser can tell, and
 * leaves the other diagnostics members as they were.
 */
import type { AppInfo } from '~/platform/bridge/core'
import type { DiagnosticsBridge } from '~/platform/bridge/namespaces/system'
import type { PageMembers } from '../../page/members'
import { inProcess } from '../../page/process'

const { collect, getAppInfo } = inProcess<DiagnosticsBridge & { getAppInfo(): Promise<AppInfo> }>('diagnostics')

export const members: PageMembers = ({ diagnostics }) => ({
  diagnostics: { ...diagnostics, collect },
  getAppInfo: async () => ({
    ...(await getAppInfo()),
    browser_version: navigator.userAgent.match(/(?:Chrome|Firefox|Version)\/([\d.]+)/)?.[1],
  }),
})
