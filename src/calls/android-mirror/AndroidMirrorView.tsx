/*
 * Lays out the page for mirroring Android devices: the device list at the side, the start and
 * session cards beside it, and a dialog for sharing. One call of useMirroring holds the state for
 * all of them, and the parts get that object whole. The page itself keeps only whether the dialog
 * is open: the start card opens it, and sending or cancelling closes it.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { DeviceColumn } from './DeviceColumn'
import { defaultMemo } from './labels'
import { mirrorService } from './mirror-service'
import { StartCard } from './StartCard'
import { SessionCard } from './session/SessionCard'
import { useMirroring } from './use-mirroring'

/** Android devices at this machine: mirrored, operated, and shared with colleagues for a test together. */
export function AndroidMirrorView({ ctx }: { ctx: PluginContext }) {
  // Call this once and hand it down. A second call in a child could hold a selection of its own,
  // and the cards would then speak of different devices.
  const mirroring = useMirroring(ctx)
  const [isSharing, setSharing] = useState(false)
  const { session, coTestId, diagnostics } = mirroring
  // Both are undefined until the first diagnostics arrive, so the two programs show as not ready
  // at first.
  const { adb, scrcpy } = diagnostics.data ?? {}
  const installGuide = useAction(mirrorService.openInstallGuide, { errorTitle: ctx.manifest.name })
  return (
    <Page>
      <header className="flex min-h-14 shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-line border-b py-2 pr-3 pl-5">
        <div>
          <h2 className="font-semibold text-ink text-reading">Android 공동 테스트</h2>
          <p className="flex items-center gap-3 text-muted text-small">
            <Readiness name="adb" isReady={adb?.ok} />
            <Readiness name="scrcpy" isReady={scrcpy?.ok} />
          </p>
        </div>
        <p className="ml-auto hidden text-muted text-small xl:block">원격 입력은 Android 기기에만 전달</p>
        <div className="ml-auto flex items-center gap-1 xl:ml-0">
          <Button variant="plain" icon={<Download size={14} />} onClick={() => void installGuide.run()}>
            설치
          </Button>
          <RefreshButton loading={diagnostics.isLoading} onClick={mirroring.refresh} />
        </div>
      </header>
      <div className="@container min-h-0 flex-1">
        <div className="flex h-full min-h-0 @max-2xl:flex-col">
          <DeviceColumn mirroring={mirroring} />
          <PageBody className="min-w-0">
            <StartCard mirroring={mirroring} onShare={() => setSharing(true)} />
            <SessionCard mirroring={mirroring} notify={ctx.notify} />
          </PageBody>
        </div>
      </div>
      <ChannelPickerDialog
        open={isSharing}
        title="Android 공동 테스트 공유"
        bodyPlaceholder="테스트 목적이나 주의사항을 적어주세요"
        defaultBody={session && defaultMemo(session, coTestId)}
        recentKey="android-mirror"
        onSend={async (channel, memo) => {
          // The dialog closes only after the sharing is done. If it rejects, the next line is not
          // reached and the dialog stays open with what the user wrote.
          await mirroring.share(channel, memo)
          setSharing(false)
        }}
        onCancel={() => setSharing(false)}
      />
    </Page>
  )
}

/** A program that the host needs for this. */
function Readiness({ name, isReady = false }: { name: string; isReady?: boolean }) {
  // The dot tells the state by colour alone, so the words are repeated in the title and in hidden
  // text for screen readers.
  return (
    <span className="inline-flex items-center gap-1.5" title={`${name} ${isReady ? '준비됨' : '확인 필요'}`}>
      <StatusDot tone={isReady ? 'emerald' : 'amber'} />
      {name}
      <span className="sr-only">{isReady ? '준비됨' : '확인 필요'}</span>
    </span>
  )
}
