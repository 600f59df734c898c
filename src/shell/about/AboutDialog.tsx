/*
 * Shows the About dialog with its version details, release history and screen updates, and opens
 * the bug report from its footer. The content asks the host for its data when it mounts, and the
 * tabs and rows depend on the kind of host and on those answers. Phones learn of a waiting update
 * through a subscription, other hosts through a single status request.
 */
import { Bug, Sparkles } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { AppInfo } from '~/platform/bridge/core'
import { isDesktopHost, isPhoneShell } from '~/platform/bridge/host'
import { type PendingOta, subscribeOta } from '~/shell/live-update/live-update'
import { PhoneOtaPanel } from '~/shell/live-update/PhoneOtaPanel'
import { isUpdatePending, RendererOtaPanel } from '~/shell/live-update/RendererOtaPanel'
import { UpdateBlock } from '~/shell/updates/UpdateBlock'
import { AboutInfoRow } from './AboutInfoRow'
import { BugReportModal } from './BugReportModal'
import { ReleaseHistory } from './ReleaseHistory'

interface AboutDialogProps {
  open: boolean
  onClose(): void
}

/** Which application this is, what its releases brought, and how to report a problem with it. */
export function AboutDialog({ open, onClose }: AboutDialogProps) {
  // The report is rendered beside the About modal, not inside it. Closing it only resets this
  // flag, so the user is back in the dialog and `onClose` is not called.
  const [isReporting, setIsReporting] = useState(false)
  return (
    <>
      <Modal
        open={open}
        onClose={onClose}
        size="lg"
        icon={<Sparkles size={18} />}
        title="Parlora"
        description="Brevant 사내 메신저 — 외부 협업까지 한 곳에서"
        footer={
          <>
            <Button variant="plain" className="mr-auto" onClick={() => setIsReporting(true)}>
              <Bug size={14} />
              버그 / 피드백 신고
            </Button>
            <Button variant="primary" onClick={onClose}>
              닫기
            </Button>
          </>
        }
      >
        <AboutContent />
      </Modal>
      {isReporting && <BugReportModal onClose={() => setIsReporting(false)} />}
    </>
  )
}

type AboutTab = 'release' | 'ota'

/** Mounted with each opening, so it begins with fresh answers. */
function AboutContent() {
  // Without a tab bar nothing can change this, so hosts that lack screen updates stay on the
  // releases.
  const [tab, setTab] = useState<AboutTab>('release')
  const { data: info } = useLoad('app info', () => api.getAppInfo())
  // Undefined while loading and `null` where the host has no such updates. Either way the second
  // tab stays away, except on phones, which show it regardless.
  const { data: screens } = useLoad('screen updates', askScreenUpdates)
  const pendingOta = usePendingOta()
  // The source differs by host: a phone has an update waiting when the subscription delivered one,
  // elsewhere the loaded status decides. An answer still on its way counts as nothing waiting.
  const isPending = isPhoneShell ? pendingOta !== null : Boolean(screens && isUpdatePending(screens.status))
  return (
    <div className="flex flex-col gap-4">
      {!isPhoneShell && <VersionRows info={info} />}
      {(isPhoneShell || screens) && (
        <div className="sticky top-0 z-1 -mx-1 bg-sheet px-1 pb-1">
          <SegmentedTabs<AboutTab>
            label="앱 정보"
            selected={tab}
            onSelect={setTab}
            items={[
              { key: 'release', label: isPhoneShell ? '변경사항' : '릴리스' },
              { key: 'ota', label: (isPhoneShell ? 'OTA 업그레이드' : '화면 업데이트') + (isPending ? ' · 적용 대기' : '') },
            ]}
          />
        </div>
      )}
      {tab === 'release' && (
        <>
          {isDesktopHost && <UpdateBlock />}
          <ReleaseHistory />
        </>
      )}
      {tab === 'ota' && (isPhoneShell ? <PhoneOtaPanel pending={pendingOta} /> : screens && <RendererOtaPanel {...screens} />)}
      <p className="text-center text-muted text-small">© Brevant. 사내 사용 전용.</p>
    </div>
  )
}

function VersionRows({ info }: { info: AppInfo | undefined }) {
  // Missing parts are dropped before joining, so `linux` without an architecture leaves no
  // trailing space. With both missing the result is an empty string, which the row shows as "—".
  return (
    <dl className="grid grid-cols-2 gap-x-4 gap-y-3 rounded-8 border border-line p-3">
      <AboutInfoRow monospaced label="버전" value={info?.version} />
      <AboutInfoRow monospaced label="플랫폼" value={[info?.platform, info?.arch].filter(Boolean).join(' ')} />
      <AboutInfoRow monospaced label="앱 프레임워크" value={info?.framework_version} />
      <AboutInfoRow monospaced label="스크립트 런타임" value={info?.runtime_version} />
    </dl>
  )
}

/** Nothing on hosts whose screens are not updated by themselves. */
async function askScreenUpdates() {
  // Both the namespace and its methods are optional, and a host without them yields `undefined`
  // here instead of an error. A status request that fails does reject, and the load fails with it.
  const status = await api.rendererOta?.getStatus?.()
  // The history is an extra: if it cannot be read, the status is still returned, with an empty
  // list.
  const history = await api.rendererOta?.getHistory?.().catch(() => undefined)
  return status ? { status, history: history ?? [] } : null
}

function usePendingOta(): PendingOta | null {
  const [pending, setPending] = useState<PendingOta | null>(null)
  // What `subscribeOta` returns becomes the effect's cleanup, so the subscription ends with the
  // component. Other hosts never subscribe and keep `null`.
  useEffect(() => (isPhoneShell ? subscribeOta(setPending) : undefined), [])
  return pending
}
