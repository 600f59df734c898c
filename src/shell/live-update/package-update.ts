import { isPhoneShell } from '~/platform/bridge/host'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { getNativePlugin, getPlatform } from '~/platform/bridge/phone-shell'
import { releaseBase } from '~/shell/updates/release-server'
import { currentBundleStamp, fetchFresh } from './live-update'

/** A newer installable package of the Android app. */
export interface ApkUpdateInfo {
  installed: string
  latest: string
  /** The installed version is no longer supported. */
  mandatory: boolean
  /** The new package can't be installed over the old one. */
  requiresReinstall: boolean
  url: string
}

const defaultApkPath = `${releaseBase}/Parlora-Mobile-latest-arm64.apk`

/** Compares dotted versions as numbers: 1.10 is newer than 1.9, and 1.2 the same as 1.2.0. */
export function compareVersions(left: string, right: string): -1 | 0 | 1 {
  const [leftParts, rightParts] = [versionParts(left), versionParts(right)]
  for (let place = 0; place < Math.max(leftParts.length, rightParts.length); place++) {
    const difference = (leftParts[place] ?? 0) - (rightParts[place] ?? 0)
    if (difference !== 0) return difference < 0 ? -1 : 1
  }
  return 0
}

const versionParts = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0)

/** Where the manifest's package is, or the newest one under its lasting name. */
export function apkDownloadUrl(manifest: unknown): string {
  const { files } = fieldsOf(manifest)
  const name = Array.isArray(files) && textOf(fieldsOf(files[0]).url)
  return name ? `${releaseBase}/${name}` : defaultApkPath
}

/** The newer package for this phone. Nothing when there is none, or none that brings anything new. */
export async function checkApkUpdate(): Promise<ApkUpdateInfo | null> {
  const app = getNativePlugin('App')
  if (!isPhoneShell || getPlatform() !== 'android' || !app) return null
  try {
    const installed = (await app.installedVersion()).trim()
    const manifest = fieldsOf(await fetchFresh(`${releaseBase}/mobile-latest.json`))
    const latest = textOf(manifest.version)?.trim()
    if (!installed || !latest || compareVersions(installed, latest) >= 0) return null

    const oldestSupported = textOf(manifest.min_supported_version)?.trim()
    const mandatory = oldestSupported ? compareVersions(installed, oldestSupported) < 0 : false
    const requiresReinstall = manifest.requires_reinstall === true
    const isOptional = !mandatory && !requiresReinstall
    if (isOptional && (await hasScreensOf(textOf(manifest.bundle_commit)?.trim()))) return null
    return { installed, latest, mandatory, requiresReinstall, url: apkDownloadUrl(manifest) }
  } catch {
    return null
  }
}

/** A live update may have brought the screens of the new package already. */
async function hasScreensOf(commit: string | undefined): Promise<boolean> {
  return Boolean(commit) && commit === (await currentBundleStamp()).commit
}

/** The phone's own browser downloads and installs packages; the one inside the app may not. */
export function openApkDownload(address: string): void {
  try {
    window.open(address, '_system')
  } catch {
    void getNativePlugin('InAppBrowser')
      ?.open(address)
      .catch(() => undefined)
  }
}

/** A mandatory update takes the whole screen; any other one is a banner, where there is room for it. */
export function updatePromptKind(update: ApkUpdateInfo | null, gateOnly = false): 'gate' | 'banner' | null {
  if (!update) return null
  if (update.mandatory) return 'gate'
  return gateOnly ? null : 'banner'
}
