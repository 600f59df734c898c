/*
 * Issues pairing keys for a coding assistant and lists the connections made so far, each of which
 * can be revoked. The pairing just issued is held in local state and drawn by IssuedPairing, while
 * the list is loaded separately and fetched again after each issue or revocation. Both actions
 * change the screen only after the server has answered, so a failure leaves the shown PIN and the
 * list as they were.
 */
import { KeyRound, Terminal } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateNumeric, formatLibraryDate } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import { toast } from '~/foundation/toast/toast'
import type { AssistantConnection, AssistantPairing } from '~/platform/bridge/tool-records/status-board'
import { fetchConnections, issuePairing } from '../service'
import { IssuedPairing } from './IssuedPairing'

/** Lets a coding assistant post the user's entry. Open while mounted: the PIN lives in its state, and nowhere else. */
export function AssistantPairingDialog({ onClose }: { onClose(): void }) {
  // Undefined until a key is issued, and again once the shown one is revoked.
  const [pairing, setPairing] = useState<AssistantPairing>()
  // Kept whole as well as taken apart, since LoadFailure wants the load itself.
  const list = useLoad('connections', fetchConnections)
  const { data: connections, isLoading, reload } = list
  const issue = useAction(
    async () => {
      // A second key replaces the first on screen only when it has arrived. IssuedPairing is keyed
      // by pairing_id, so it then starts afresh.
      setPairing(await issuePairing())
      // Not awaited: the button is busy for the issuing alone, not for the list.
      void reload()
    },
    { errorText: () => '연동 키 발급 실패 — 네트워크를 확인하세요' },
  )
  const revoke = useAction(
    async (id: string) => {
      // Throws on failure, which skips the success toast and everything after it.
      await api.statusBoard.revoke(id)
      toast('연동을 폐기했습니다', 'success')
      // Reads the pairing shown at this moment, not the one from when the button was pressed, as
      // another may have been issued meanwhile. Revoking p1 while p2 is shown leaves p2 in place;
      // revoking p2 clears it.
      setPairing((shown) => (shown?.pairing_id === id ? undefined : shown))
      void reload()
    },
    { keyOf: (id) => id, errorText: () => '폐기 실패' },
  )

  // The notice for no connections needs a list of length 0. After a failed first load the list is
  // undefined, so the failure stands alone and nobody is told that no device is connected. Busy
  // state goes by id, so revoking one row leaves the buttons of the others usable.
  return (
    <Modal
      open
      size="lg"
      icon={<Terminal size={18} />}
      title="Claude Code 연동 — 오늘의 업무 자동 등록"
      description="Claude Code 로 한 작업을 이 계정의 '오늘의 업무'에 등록할 수 있게 연결합니다. 연동 URL 을 Claude Code 에 주면 PIN 을 물어보고, 맞으면 그 기기에서 바로 등록됩니다."
      bodyClassName="space-y-4 pt-1"
      onClose={onClose}
    >
      {pairing && <IssuedPairing key={pairing.pairing_id} pairing={pairing} />}
      <Button
        variant={pairing ? 'secondary' : 'primary'}
        className="w-full"
        icon={<KeyRound size={14} />}
        busy={issue.isBusy}
        onClick={() => issue.run()}
      >
        {pairing ? '새 연동 키 다시 발급' : '연동 키 발급'}
      </Button>
      <section>
        <h3 className="font-semibold text-small text-soft">연결된 기기 · 발급 내역</h3>
        <LoadFailure load={list} />
        {isLoading && <p className="py-4 text-muted">불러오는 중…</p>}
        {!isLoading && connections?.length === 0 && <p className="py-4 text-muted">아직 연결된 연동이 없습니다.</p>}
        {!isLoading && connections && (
          <ul className="divide-y divide-well">
            {connections.map((connection) => (
              <ConnectionRow
                key={connection.pairing_id}
                connection={connection}
                isRevoking={revoke.busyKeys.includes(connection.pairing_id)}
                onRevoke={() => revoke.run(connection.pairing_id)}
              />
            ))}
          </ul>
        )}
      </section>
    </Modal>
  )
}

/**
 * An empty label gets the same substitute name as none at all, and the expiry is added only where
 * there is one.
 */
function ConnectionRow({ connection, isRevoking, onRevoke }: { connection: AssistantConnection; isRevoking: boolean; onRevoke(): void }) {
  const { label, status, last_used_at, token_expires_at } = connection
  // Any status but 'active' is shown as waiting for its PIN, in the tag as in the line below it.
  const isActive = status === 'active'
  return (
    <li className="flex min-h-14 items-center gap-2">
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5">
          <span className="truncate font-medium text-ink">{label || '이름 없는 기기'}</span>
          <Tag tone={isActive ? 'emerald' : 'amber'}>{isActive ? '연결됨' : 'PIN 대기'}</Tag>
        </p>
        <p className="text-muted text-small">
          {isActive ? `마지막 사용 ${last_used_at ? formatLibraryDate(last_used_at) : '없음'}` : '아직 PIN 미입력'}
          {token_expires_at && ` · 만료 ${formatDateNumeric(new Date(token_expires_at))}`}
        </p>
      </div>
      <Button variant="plain-danger" size="small" busy={isRevoking} onClick={onRevoke}>
        폐기
      </Button>
    </li>
  )
}
