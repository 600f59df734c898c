/*
 * Renders the launcher window: a header that drags the window, a button for a new call and the
 * list of recent calls. The user's own tag comes from the settings and gates the picker, while the
 * list loads by itself and reloads when the history changes. Neither waits for the other, so a
 * failure to load the calls leaves the new-call button usable.
 */
import { Phone, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { errorMessage } from '~/platform/bridge/errors'
import { callRelativeTime } from './call-formats'
import { CallBadge } from './history/CallBadge'
import { type CallHistoryEntry, listCalls } from './history/database'
import { callEndReasonText } from './history/end-reason'
import { NoCalls } from './history/NoCalls'
import { CallPickerDialog } from './picker/CallPickerDialog'

/** A small window of the desktop host: the latest calls, and the way to a new one. */
export function VoiceCallLauncher() {
  const settings = useLoad('settings', () => api.getSettings())
  // Undefined until the settings have loaded, and as long as they hold no tag. The button is
  // disabled meanwhile, and the dialog checks it again because it can't be opened without a tag.
  const me = settings.data?.user_tag
  const [isPicking, setIsPicking] = useState(false)
  return (
    <main className="flex h-full flex-col bg-sheet">
      <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2.5 pl-4 text-ink [-webkit-app-region:drag]">
        <Phone size={18} className="text-accent" />
        <h1 className="min-w-0 flex-1 truncate text-title">음성통화</h1>
        <IconButton label="닫기" onClick={() => window.close()} className="[-webkit-app-region:no-drag]">
          <X />
        </IconButton>
      </header>
      <div className="flex shrink-0 items-center justify-between px-4 pt-3 pb-2">
        <h2 className="text-muted text-small">최근 통화 기록</h2>
        <Button variant="primary" icon={<Plus size={14} />} disabled={!me} onClick={() => setIsPicking(true)}>
          새 통화
        </Button>
      </div>
      <div className="min-h-0 flex-1">
        <RecentCalls />
      </div>
      {isPicking && me && <CallPickerDialog self_user_tag={me} onClose={() => setIsPicking(false)} />}
    </main>
  )
}

/**
 * The order of the checks matters: a failure comes first, then missing data means loading, and
 * only a loaded empty array means that there are no calls.
 */
function RecentCalls() {
  const { data: calls, error, refresh } = useLoad('calls', () => listCalls(), { errorText: explainFailure })
  // Without `voiceCall` on the bridge there is no event to pass, hence the optional chaining.
  useSubscription(api.voiceCall?.onHistoryChanged, refresh)
  // Compared with undefined rather than by truthiness, so that an empty message still counts as a
  // failure.
  if (error !== undefined) return <EmptyState tone="amber" icon={<Phone size={20} />} title={error} />
  if (!calls) return <Loading />
  if (calls.length === 0) return <NoCalls />
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the only way to scroll it by keyboard
    <ul aria-label="최근 통화 기록" tabIndex={0} className="h-full overflow-y-auto px-2 pb-2 -outline-offset-2">
      {calls.map((call) => (
        <RowBoundary key={call.call_id} as="li" record={call}>
          <LauncherCallRow call={call} />
        </RowBoundary>
      ))}
    </ul>
  )
}

/** The window has no consent dialog of its own. */
function explainFailure(failure: unknown): string {
  // The match ignores case and position: "Permission denied" gives the hint about the sidebar
  // menu, while "timeout" is shown as it is.
  const reason = errorMessage(failure)
  if (!/permission/i.test(reason)) return reason
  return '음성통화 권한이 아직 부여되지 않았습니다. 사이드바 메뉴에서 한 번 활성화한 뒤 권한을 허용해 주세요.'
}

function LauncherCallRow({ call }: { call: CallHistoryEntry }) {
  // A call that ended five minutes ago reads "5분 전"; from a full day on it is the month and day
  // instead.
  const time = useTimeText(() => callRelativeTime(call.ended_at))
  return (
    <li className="flex h-14 items-center gap-3 px-2">
      <CallBadge call={call} />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink">{call.peer_tag}</p>
        <p className="truncate text-muted text-small">{callEndReasonText(call)}</p>
      </div>
      <time className="shrink-0 text-muted text-small">{time}</time>
    </li>
  )
}
