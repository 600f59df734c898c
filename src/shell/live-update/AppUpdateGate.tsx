/*
 * Prompts for a newer Android package, either as a full-screen gate with no way to dismiss it or
 * as a banner that can be put off. The check's answer is loaded on mount and again on each return
 * to the foreground. updatePromptKind turns the answer into 'gate', a banner or nothing. Both
 * prompts end in the same download call, and their wording depends on whether the old app must be
 * removed first.
 */
import { type ReactNode, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { Overlay } from '~/foundation/kit/layers/Overlay'
import { isPhoneShell } from '~/platform/bridge/host'
import { getNativePlugin } from '~/platform/bridge/phone-shell'
import { PhoneCard } from './PhoneCard'
import { type ApkUpdateInfo, checkApkUpdate, openApkDownload, updatePromptKind } from './package-update'

interface AppUpdateGateProps {
  /** Only the full-screen gate of a mandatory update, without the banner. */
  gateOnly?: boolean
}

/** Asks for the new package of the Android app, and lets nobody pass with a version that is no longer supported. */
export function AppUpdateGate({ gateOnly = false }: AppUpdateGateProps) {
  const update = useApkUpdate()
  // Kept in memory only, so the banner may return after the app is started afresh.
  const [isDismissed, setIsDismissed] = useState(false)
  const prompt = updatePromptKind(update, gateOnly)
  if (!update || !prompt) return null
  // Decided before the dismissal is looked at: a user who put the banner off still meets the gate
  // if a later check calls for it.
  if (prompt === 'gate') return <Gate update={update} />
  return isDismissed ? null : <Banner update={update} onLater={() => setIsDismissed(true)} />
}

/** The newest answer, asked for again whenever the app comes to the foreground. */
function useApkUpdate(): ApkUpdateInfo | null {
  // The key is null outside the phone shell, where there is no package to ask about. Until an
  // answer is there, update is null and nothing is shown.
  const { data: update = null, reload } = useLoad(isPhoneShell ? 'package' : null, () => checkApkUpdate())
  useSubscription(onForeground, reload)
  return update
}

/**
 * Has the subscribe shape useSubscription expects: it takes a listener and returns the way to
 * stop. Without the native plugin, nothing is registered and stopping does nothing.
 */
function onForeground(listener: (payload: undefined) => void): () => void {
  const appState = getNativePlugin('App')?.addListener('stateChanged', ({ active }) => {
    // The event also fires when the app goes to the background; only the return asks again.
    if (active) listener(undefined)
  })
  return () => appState?.remove()
}

/**
 * Offers no close button, so the download is the only action. It takes focus at once, which puts
 * keyboard and screen reader users inside the dialog.
 */
function Gate({ update }: { update: ApkUpdateInfo }) {
  const { installed, latest, requiresReinstall, url } = update
  return (
    <Overlay>
      <div
        role="alertdialog"
        aria-modal="true"
        aria-labelledby="update-gate-title"
        className="fixed inset-0 z-notice flex flex-col items-center justify-center gap-4 overflow-y-auto bg-frame px-6 pt-safe-top pb-safe-bottom text-center text-reading text-soft"
      >
        <span aria-hidden="true" className="text-display">
          ⬆️
        </span>
        <h1 id="update-gate-title" className="text-heading text-ink">
          업데이트 필요
        </h1>
        {requiresReinstall ? (
          <ReinstallSteps latest={latest} />
        ) : (
          <p>
            로그인 유지 등 중요한 수정이 포함된 버전입니다.
            <br />
            계속하려면 새 버전(v{latest})을 설치해 주세요.
          </p>
        )}
        <Button autoFocus size="large" variant="primary" onClick={() => openApkDownload(url)}>
          {requiresReinstall ? '새 버전 내려받기 →' : '새 버전 설치하기 →'}
        </Button>
        <p className="text-muted text-small">현재 v{installed}</p>
      </div>
    </Overlay>
  )
}

function ReinstallSteps({ latest }: { latest: string }) {
  // Each step has a fixed key beside its text, because some texts are elements and cannot serve as
  // keys. The number shown is the index plus one, so the steps read 1 to 3.
  const steps: [string, ReactNode][] = [
    [
      'remove',
      <>
        이 앱(<strong>Parlora</strong>)을 <strong>삭제</strong>합니다
      </>,
    ],
    ['install', '아래 버튼으로 새 버전을 내려받아 설치합니다'],
    ['sign-in', '설치 후 다시 로그인합니다'],
  ]
  // The order matters: a package signed with a different key cannot be installed over the old app,
  // so removal comes first, and it takes the sign-in with it.
  return (
    <>
      <p>계속하려면 새 버전(v{latest})으로 다시 설치해 주세요.</p>
      <ol className="flex flex-col gap-2 text-left text-ink">
        {steps.map(([key, text], place) => (
          <li key={key} className="flex gap-2.5">
            <span className="grid size-5.5 shrink-0 place-items-center rounded-full bg-indigo-100 font-semibold text-indigo-700 text-small">
              {place + 1}
            </span>
            <span>{text}</span>
          </li>
        ))}
      </ol>
      <p className="text-small">보안 서명이 바뀌어 덮어쓰기 설치는 실패합니다.</p>
    </>
  )
}

/**
 * Holds no state: putting it off is reported to AppUpdateGate, which then stops rendering it.
 */
function Banner({ update, onLater }: { update: ApkUpdateInfo; onLater(): void }) {
  const { latest, requiresReinstall, url } = update
  return (
    <PhoneCard
      symbol="🔵"
      title={`새 버전 v${latest} 이 있어요`}
      buttons={
        <>
          <Button variant="plain" onClick={onLater}>
            나중에
          </Button>
          <Button variant="primary" onClick={() => openApkDownload(url)}>
            {requiresReinstall ? '내려받기 →' : '설치하기 →'}
          </Button>
        </>
      }
    >
      {requiresReinstall ? (
        <p>
          이번 버전은 <strong>기존 앱을 먼저 삭제한 뒤</strong> 설치해야 합니다.
          <br />
          덮어쓰기 설치는 실패합니다. 설치 후 다시 로그인해 주세요.
        </p>
      ) : (
        <p>앱을 새로 설치하면 최신 기능·안정성이 적용됩니다.</p>
      )}
    </PhoneCard>
  )
}
