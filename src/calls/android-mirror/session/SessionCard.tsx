/*
 * Shows the selected session with its status, viewers, control switch, input test and log, and
 * lists the other sessions for selection. Everything is read from the shared mirroring state, and
 * stopping, switching control and selecting go back to it as calls with the session concerned.
 * Without a selected session only the list of others remains, unfolded at first.
 */
import { MonitorSmartphone, Square } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Switch } from '~/foundation/kit/choices/Switch'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Fold } from '~/foundation/kit/panels/Fold'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { sessionStatusClass } from '../labels'
import type { MirrorSession } from '../mirror-service'
import type { Mirroring } from '../use-mirroring'
import { InputTest } from './InputTest'
import { SessionLog } from './SessionLog'

interface SessionCardProps {
  mirroring: Mirroring
  notify: PluginContext['notify']
}

/** The device that is mirrored now, who sees it, and who may operate it. */
export function SessionCard({ mirroring, notify }: SessionCardProps) {
  // The number of viewers is null before the session is shared, and 0 once it is shared but nobody
  // watches. It must therefore be compared with null: a test for falsy values would show a shared
  // session as waiting.
  const { diagnostics, sessions, session, selectSession, viewers, isBusy, stop } = mirroring
  // Compared by identity, so the selected session has to be an object of this list, or it would
  // appear a second time among the others.
  const others = sessions.filter((one) => one !== session)
  // The input test is keyed by the session's id, so choosing another session begins with an empty
  // field and a half-typed text can't go to the wrong device. The invitation to start waits for
  // diagnostics, so that it does not flash up while they load.
  return (
    <section aria-label="세션" className="rounded-8 border border-line">
      <header className="flex flex-wrap items-center gap-2 py-2.5 pr-3 pl-4">
        <div className="min-w-0 grow basis-40">
          <h3 className="font-semibold text-ink">세션</h3>
          <p className="truncate text-muted text-small">
            {session ? `${session.deviceLabel} · ${session.status}` : '실행 중인 미러링 없음'}
          </p>
        </div>
        <Tag tone={viewers === null ? 'slate' : 'rose'}>{viewers === null ? '대기' : `LIVE ${viewers}`}</Tag>
        {session && (
          <Button variant="plain-danger" icon={<Square size={12} />} disabled={isBusy} onClick={() => stop(session)}>
            중지
          </Button>
        )}
      </header>
      {diagnostics.data && sessions.length === 0 && (
        <div className="border-line border-t py-6">
          <EmptyState
            icon={<MonitorSmartphone size={20} />}
            title="미러링을 시작하세요"
            description="필요한 설정은 고급 설정에 숨겨져 있습니다."
          />
        </div>
      )}
      <div className="flex flex-col gap-2 border-line border-t p-4 empty:hidden">
        {session && <RunningSession session={session} mirroring={mirroring} />}
        {others.length > 0 && (
          <Fold title={`다른 세션 ${others.length}`} isOpenAtFirst={!session}>
            <ul className="-mx-1.5">
              {others.map((one) => (
                <li key={one.id}>
                  <ListRow title={one.deviceLabel} endElement={<StatusTag status={one.status} />} onClick={() => selectSession(one)} />
                </li>
              ))}
            </ul>
          </Fold>
        )}
        {session && (
          <>
            <InputTest key={session.id} session={session} notify={notify} />
            <SessionLog sessionId={session.id} />
          </>
        )}
      </div>
    </section>
  )
}

function RunningSession({ session, mirroring }: { session: MirrorSession; mirroring: Mirroring }) {
  const { deviceLabel, status, pid, controlEnabled } = session
  // The switch hands over the session rather than the new value, so the action has to work out the
  // new state from the session. It is disabled while busy, as a second press would start from the
  // same old state.
  const { viewers, toggleControl } = mirroring
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <p className="font-semibold text-ink text-reading">{deviceLabel}</p>
        <StatusTag status={status} />
        <span className="text-muted text-small">PID {pid ?? '-'}</span>
        <span className="text-muted text-small">{viewers === null ? '채널 공유 전' : `시청 ${viewers}명`}</span>
        <Switch
          aria-label="원격 제어"
          className="ml-auto"
          checked={controlEnabled}
          disabled={toggleControl.isBusy}
          onChange={() => void toggleControl.run(session)}
          label={<span className={controlEnabled ? 'text-amber-700' : 'text-soft'}>{controlEnabled ? '제어 허용' : '보기 전용'}</span>}
        />
      </div>
      <p className="text-muted text-small">호스트 PC는 입력 프록시입니다. 허용된 원격 입력은 Android 기기에만 실행됩니다.</p>
    </div>
  )
}

/**
 * Shows the status in the host's own word. One that the colours don't know gets the rose tone.
 */
const StatusTag = ({ status }: { status: string }) => <Tag colors={sessionStatusClass(status)}>{status}</Tag>
