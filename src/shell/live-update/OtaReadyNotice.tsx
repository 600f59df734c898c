/*
 * Shows a card once a downloaded bundle is pending and lets the user restart into it now or later.
 * The pending bundle comes from a subscription, and this component never clears it itself, so the
 * card goes only when the subscription reports null.
 */
import { useEffect, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { applyOtaLater, applyOtaNow, type PendingOta, subscribeOta } from './live-update'
import { PhoneCard } from './PhoneCard'
import { splitReleaseNotes } from './release-bullets'

/** Offers the phone's newly downloaded screens. */
export function OtaReadyNotice() {
  const [pending, setPending] = useState<PendingOta | null>(null)
  // When this ends, the bundle could not be started and stays on offer.
  const { run: restart, isBusy } = useAction(() => applyOtaNow())
  // The function subscribeOta returns serves as the effect's cleanup and ends the subscription on
  // unmount.
  useEffect(() => subscribeOta(setPending), [])
  if (!pending) return null

  // Without any points, the card falls back to a general sentence. While a restart runs, the
  // button for later is disabled, so the two choices cannot overlap.
  const points = splitReleaseNotes(pending.notes)
  return (
    <PhoneCard
      inFront
      symbol="✨"
      title="새 버전이 준비됐어요"
      buttons={
        <>
          <Button variant="plain" disabled={isBusy} onClick={() => void applyOtaLater()}>
            나중에
          </Button>
          <Button variant="primary" busy={isBusy} onClick={() => void restart()}>
            {isBusy ? '재시작 중…' : '지금 재시작'}
          </Button>
        </>
      }
    >
      {points.length > 0 ? (
        <>
          <p>이번 업데이트에서 바뀐 점이에요.</p>
          <ul className="mt-2 max-h-32 overflow-y-auto">
            {points.map((point) => (
              <li key={point} className="flex gap-2">
                <span aria-hidden="true">•</span>
                <span className="min-w-0">{point}</span>
              </li>
            ))}
          </ul>
        </>
      ) : (
        <p>다시 시작하면 최신 버전이 적용됩니다. (재설치·재로그인 없음)</p>
      )}
    </PhoneCard>
  )
}
