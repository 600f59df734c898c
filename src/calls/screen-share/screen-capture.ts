import type { CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'
import type { ScreenQuality } from './quality'

/** What the system's privacy settings may list in place of the application while it is being developed. */
const desktopRuntimeName = '데스크톱 런타임'

export function listShareSources(): Promise<CaptureSource[]> {
  return api.capture.listSources()
}

/** Whether the system lets this application record the screen; "denied" and "restricted" mean that it does not. */
export async function checkScreenPermission(): Promise<string> {
  return (await api.capture.permission()).status
}

/** Makes the system list this application, so that the user finds the switch. */
async function primeScreenPermission(): Promise<void> {
  await api.capture.primePermission().catch(() => undefined)
}

export async function openScreenPermissionSettings(): Promise<void> {
  await api.capture.openSystemPreferences()
}

/** Where to allow it, with the names under which the system may list this application. */
export async function getScreenPermissionGuide(): Promise<string> {
  const { appName, executableName, isPackaged } = await api.capture.permission()
  const candidates = [appName, executableName, 'Parlora', isPackaged === false ? desktopRuntimeName : undefined]
  const names = [...new Set(candidates.filter(Boolean))].slice(0, 3).join(' / ')
  return [
    'Android 화면 송출을 위해 macOS 화면 기록 권한이 필요합니다.',
    `시스템 설정 > 개인정보 보호 및 보안 > 화면 및 시스템 오디오 녹음(또는 화면 기록)에서 ${names} 항목을 켠 뒤 앱을 완전히 종료했다가 다시 실행하세요.`,
    `개발 빌드에서는 Parlora 대신 ${desktopRuntimeName}으로 표시될 수 있습니다.`,
  ].join(' ')
}

/** For a host that can't say under which names it is listed. */
const shortGuide = `시스템 설정의 화면 기록에서 Parlora 또는 ${desktopRuntimeName}을 켠 뒤 앱을 완전히 재실행하세요.`

type CaptureLimits = Pick<ScreenQuality, 'maxWidth' | 'maxHeight' | 'fps'>

/** How a page asks the desktop host for a screen or window; the types of the web know no such thing. */
interface DesktopTrack extends MediaTrackConstraints {
  mandatory: {
    chromeMediaSource: 'desktop'
    chromeMediaSourceId: string
    maxWidth?: number
    maxHeight?: number
    maxFrameRate?: number
  }
}

/** The moving picture of a screen or window, with its sound where that is wanted and can be had. */
export async function getScreenStream(
  sourceId: string,
  { maxWidth, maxHeight, fps }: CaptureLimits,
  { audio = false }: { audio?: boolean } = {},
): Promise<MediaStream> {
  const source = { chromeMediaSource: 'desktop', chromeMediaSourceId: sourceId } as const
  const video: DesktopTrack = { mandatory: { ...source, maxWidth, maxHeight, maxFrameRate: fps } }
  if (audio) {
    const sound: DesktopTrack = { mandatory: source }
    try {
      return await navigator.mediaDevices.getUserMedia({ video, audio: sound })
    } catch {
      // Not every system gives out its sound; the picture alone is still worth sharing.
    }
  }
  return navigator.mediaDevices.getUserMedia({ video, audio: false })
}

type ScreenAccess<Result> = { kind: 'allowed'; result: Result } | { kind: 'forbidden'; guide: string }

/** Lists or captures, unless the system forbids it: then the guide says what the user has to do. Rejects when the work itself fails. */
export async function withScreenAccess<Result>(work: () => Promise<Result>): Promise<ScreenAccess<Result>> {
  const status = await checkScreenPermission()
  if (status === 'denied' || status === 'restricted') return forbidden()
  try {
    return { kind: 'allowed', result: await work() }
  } catch (failure) {
    // The system may ask the user only now.
    if ((await checkScreenPermission()) !== 'granted') return forbidden()
    throw failure
  }
}

/** A system that keeps its screens from the application may refuse the list, or leave it empty. */
export async function findShareSources(): Promise<ScreenAccess<CaptureSource[]>> {
  const sources = await listShareSources().catch(() => [])
  return sources.length > 0 ? { kind: 'allowed', result: sources } : withScreenAccess(listShareSources)
}

async function forbidden(): Promise<ScreenAccess<never>> {
  await primeScreenPermission()
  return { kind: 'forbidden', guide: await getScreenPermissionGuide().catch(() => shortGuide) }
}
