/*
 * Collects what a share needs and hands it to onStart as one choice. Two loads supply the capture
 * sources and the meeting room displays, and each counts as an empty list until it has data. State
 * holds the user's picks, while the source, room and resolution in effect are derived on each
 * render, so a default applies as soon as its list arrives. A start that fails reports back
 * through `state`, as a permission guide or an error.
 */
import { MonitorUp, Play } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { defaultScreenFps, defaultScreenResolution, screenResolution } from '../quality'
import { findShareSources } from '../screen-capture'
import { isWithSomebody, type ShareConversation } from '../sharing/conversation'
import type { ShareChoice, ShareMode, ShareState } from '../sharing/screen-share'
import { PermissionBanner } from './PermissionBanner'
import { QualityChoice } from './QualityChoice'
import { SourceChoice } from './SourceChoice'
import { TargetChoice } from './TargetChoice'

interface StartScreenProps {
  conversation: ShareConversation
  state: ShareState
  /**
   * The start button stays busy until this promise settles.
   */
  onStart(choice: ShareChoice): Promise<void>
}

/** Everything to choose before a share, with sound defaults. */
export function StartScreen({ conversation, state, onStart }: StartScreenProps) {
  const sources = useLoad('sources', findShareSources)
  // A refused permission counts as an empty list here; its guide is read separately below for the
  // banner.
  const listed = sources.data?.kind === 'allowed' ? sources.data.result : []
  const rooms = useLoad('displays', async () => (await api.screenShare.listDisplays()).displays)
  // Empty while loading, after a failure and when no room is online. TargetChoice learns of a
  // failure through its own prop.
  const displays = rooms.data ?? []
  const [sourceId, setSourceId] = useState<string>()
  // The conversation decides this at the mount only; useState ignores its argument on later
  // renders.
  const [mode, setMode] = useState<ShareMode>(isWithSomebody(conversation) ? 'conversation' : 'display')
  const [castId, setCastId] = useState<string>()
  const [broadcastDisplays, setBroadcastDisplays] = useState<readonly string[]>([])
  const [resolutionKey, setResolutionKey] = useState<string>(defaultScreenResolution)
  const [fps, setFps] = useState<number>(defaultScreenFps)

  // A picked source that a reload no longer lists gives way to the first one: with B picked and
  // only A returned, A is selected. With an empty list this is undefined, which disables the start
  // button.
  const source = listed.find(({ id }) => id === sourceId) ?? listed[0]
  // The first room stands in until one is picked; undefined when there is none.
  const castDisplay = castId ?? displays[0]?.device_id
  const resolution = screenResolution(resolutionKey)
  // Both room selections go along whatever the mode, so switching tabs before the start loses no
  // pick.
  const { run: start, isBusy: isStarting } = useAction(async () => {
    if (source) await onStart({ mode, source, resolution, fps, castDisplay, broadcastDisplays })
  })
  const { error } = state
  // The guide from a failed start wins over the one from listing the sources. Null means no
  // banner, and only then is `error` shown, so a permission problem is not told twice.
  const permissionGuide = state.permissionGuide ?? (sources.data?.kind === 'forbidden' ? sources.data.guide : null)
  return (
    <div className="dark-window flex h-full flex-col">
      <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b px-5 [-webkit-app-region:drag]">
        <MonitorUp size={18} aria-hidden="true" />
        <h1 className="font-semibold text-ink text-title">화면 공유</h1>
      </header>
      <main className="flex min-h-0 grow flex-col gap-5 overflow-y-auto py-4 *:mx-5">
        {permissionGuide !== null && <PermissionBanner guide={permissionGuide} />}
        <Section title="공유할 화면 / 창" isLong>
          <SourceChoice load={sources} sources={listed} selected={source?.id} onSelect={setSourceId} />
        </Section>
        <Section title="공유 대상">
          <TargetChoice
            conversation={conversation}
            displays={displays}
            displaysFailure={rooms.error !== undefined && <LoadFailure load={rooms} />}
            mode={mode}
            onMode={setMode}
            castDisplay={castDisplay}
            onCastDisplay={setCastId}
            broadcastDisplays={broadcastDisplays}
            onBroadcastDisplays={setBroadcastDisplays}
          />
        </Section>
        <Section title="화질">
          <QualityChoice
            resolution={resolution.key}
            onResolution={setResolutionKey}
            fps={fps}
            onFps={setFps}
            adaptsItself={mode === 'broadcast'}
          />
        </Section>
      </main>
      {error && permissionGuide === null && (
        <NoticeStrip level="warn" className="mx-5 mb-3">
          {error}
        </NoticeStrip>
      )}
      <footer ref={keepClearOfCorner} className="flex h-14 shrink-0 items-center justify-end gap-2 border-line border-t px-5">
        <Button onClick={() => void api.screenShare.closeSender()}>취소</Button>
        <Button variant="primary" icon={<Play size={14} />} disabled={!source} busy={isStarting} onClick={() => void start()}>
          공유 시작
        </Button>
      </footer>
    </div>
  )
}

interface SectionProps {
  title: string
  /** Takes the room that the others leave, and scrolls by itself. */
  isLong?: boolean
  children: ReactNode
}

function Section({ title, isLong = false, children }: SectionProps) {
  // `min-h-0` lets the inner box become smaller than its content, without which it would not
  // scroll. The negative margin and equal padding leave room for the outlines of the tiles, which
  // the scrolling box would otherwise cut off.
  return (
    <section aria-label={title} className={isLong ? 'flex min-h-52 flex-1 flex-col' : 'shrink-0'}>
      <h2 className="mb-2 font-medium text-small text-soft">{title}</h2>
      {isLong ? <div className="-m-1 min-h-0 grow overflow-y-auto p-1">{children}</div> : children}
    </section>
  )
}
