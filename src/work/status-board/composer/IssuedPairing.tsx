/*
 * Shows a freshly issued URL and PIN with copy buttons and a countdown that runs on the shared
 * clock tick. The time left is worked out again from the expiry at each tick and never stored, so
 * a late tick can't make it drift. At zero the PIN is struck through and the remaining time gives
 * way to a request to issue a new one.
 */
import { useClockTick } from '~/foundation/clocks/clock-tick'
import { formatMediaClock as formatMinSec } from '~/foundation/format/time'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { classes } from '~/foundation/kit/classes'
import { toast } from '~/foundation/toast/toast'
import type { AssistantPairing } from '~/platform/bridge/tool-records/status-board'

/**
 * Rounds down and stops at 0: with 90.7 seconds to go it gives 90, and 5 seconds past the expiry
 * it gives 0 instead of -5.
 */
function useCountdownSeconds(until: string): number {
  return Math.max(0, Math.floor((Date.parse(until) - useClockTick()) / 1000))
}

/** The address and PIN to hand to the assistant, with the time that is left for it. */
export function IssuedPairing({ pairing }: { pairing: AssistantPairing }) {
  const secondsLeft = useCountdownSeconds(pairing.pin_expires_at)
  // True already during the last fraction of a second, as 0.4 rounds down to 0. The PIN is thus
  // called expired slightly early rather than late.
  const isExpired = secondsLeft === 0
  return (
    <div className="space-y-3 rounded-8 border border-indigo-200 bg-indigo-50 p-3">
      <ol className="list-decimal space-y-0.5 pl-5">
        <li>
          아래 <b>연동 URL</b> 을 복사해 Claude Code 에 붙여넣고 “오늘의 업무 연동해줘”라고 하세요.
        </li>
        <li>
          Claude 가 PIN 을 물어보면 아래 <b>PIN</b> 을 알려주세요.
        </li>
        <li>연결되면 이후 “오늘 한 일 등록해줘”로 바로 등록됩니다.</li>
      </ol>
      <div className="flex items-end gap-2">
        <dl className="min-w-0 flex-1">
          <dt className="text-caption text-soft">연동 URL</dt>
          <dd className="select-all truncate font-mono text-ink text-small/6.5">{pairing.connect_url}</dd>
        </dl>
        <CopyTextButton text={pairing.connect_url} label="URL" />
      </div>
      <div className="flex items-end justify-between gap-2">
        <dl>
          <dt className="text-caption text-soft">인증 PIN</dt>
          <dd className={classes('select-all font-mono text-display tracking-[0.2em]', isExpired ? 'text-faint line-through' : 'text-ink')}>
            {pairing.pin}
          </dd>
        </dl>
        <div className="grid justify-items-end gap-1 text-right text-small">
          {isExpired ? (
            <p className="text-rose-700">만료됨 — 다시 발급하세요</p>
          ) : (
            <p className="text-soft">유효시간 {formatMinSec(secondsLeft)}</p>
          )}
          <CopyTextButton text={pairing.pin} label="PIN" />
        </div>
      </div>
      <p className="text-small text-soft">이 연동은 “내 오늘의 업무 쓰기”만 가능합니다. PIN 은 이 화면에서만 표시됩니다.</p>
    </div>
  )
}

/**
 * Shared by the URL and the PIN; the label only goes into the success message.
 */
function CopyTextButton({ text, label }: { text: string; label: string }) {
  // Copying can fail, for instance where the browser denies the clipboard. The message then asks
  // to select the text by hand, which the select-all class on both values makes a single click.
  const tell = (worked: boolean) => (worked ? toast(`${label} 복사됨`, 'success') : toast('복사 실패 — 직접 선택해 복사하세요', 'warn'))
  return <CopyButton text={text} shownMs={1400} onDone={tell} />
}
