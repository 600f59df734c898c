import type { ManualDownloadInfo } from '~/platform/bridge/namespaces/desktop/updates'
import { defaultReleasePage } from './release-server'

/** The installer of this platform, as the host names it. */
export function directDownloadUrl({ dmg_url, exe_url, appimage_url, zip_url }: ManualDownloadInfo): string | undefined {
  return dmg_url || exe_url || appimage_url || zip_url
}

const installerNames: Record<string, string> = { darwin: '.dmg', win32: '설치 파일', linux: 'AppImage' }

/** What people on that platform call its installer. */
export function installerName(platform: string | undefined): string | undefined {
  return platform ? installerNames[platform] : undefined
}

/** Nothing when the host can't tell. */
export async function findManualDownload(): Promise<ManualDownloadInfo | undefined> {
  try {
    return await api.update?.getManualDownload()
  } catch {
    return undefined
  }
}

export function openReleasePage(download: ManualDownloadInfo | undefined): void {
  void api.openExternal(download?.release_page || defaultReleasePage)
}
