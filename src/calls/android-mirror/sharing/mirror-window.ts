/*
 * Finds the desktop window that mirrors a session and captures it. Listing the windows and opening
 * the stream both go through the same permission check. When no window fits, it fails before a
 * capture begins.
 */
import type { CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'
import { screenCapturePresets } from '../../screen-share/quality'
import { getScreenStream, listShareSources, openScreenPermissionSettings, withScreenAccess } from '../../screen-share/screen-capture'
import type { MirrorSession } from '../mirror-service'

type NamedWindow = Pick<CaptureSource, 'id' | 'name'>

/** The window that mirrors the session's device. Hosts may title it differently, so the surest sign counts first. */
export function findMirrorWindow<Source extends NamedWindow>(sources: Source[], session: MirrorSession): Source | undefined {
  const [title, id, label] = [session.windowTitle, session.id, session.deviceLabel].map((text) => text.toLowerCase())
  // From 'Pixel 9 · USB' only 'pixel 9' is looked for.
  const [device] = label?.split(' · ') ?? []
  // The title has to match whole, the other signs only as a part of the name. Empty parts are
  // dropped, since they would match any window.
  const signs: ((name: string) => boolean)[] = [
    (name) => name !== '' && name === title,
    ...[id, 'parlora android', device].filter(Boolean).map(
      (part = '') =>
        (name: string) =>
          name.includes(part),
    ),
  ]
  // Signs outside, windows inside: a window late in the list with a sure sign beats an early one
  // with a weak sign.
  for (const isIt of signs) {
    const found = sources.find(({ name }) => isIt(name.toLowerCase()))
    if (found) return found
  }
  return undefined
}

/** Where the system forbids it, its settings open, and the failure says what to do there. */
async function whereAllowed<Result>(work: () => Promise<Result>): Promise<Result> {
  const access = await withScreenAccess(work)
  if (access.kind === 'allowed') return access.result
  // A failure to open the settings must not replace the guidance thrown below.
  await openScreenPermissionSettings().catch(() => undefined)
  throw new Error(access.guide)
}

/**
 * The caller owns the stream and has to stop its tracks.
 */
export async function captureMirrorWindow(session: MirrorSession): Promise<{ capture: MediaStream; name: string }> {
  const source = findMirrorWindow(await whereAllowed(listShareSources), session)
  if (!source) throw new Error('scrcpy 미러링 창을 찾지 못했습니다. 미러링 창이 떠 있는 상태에서 다시 공유하세요.')
  return { capture: await whereAllowed(() => getScreenStream(source.id, screenCapturePresets.android)), name: source.name }
}
