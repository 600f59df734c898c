/*
 * Sets the target version of the stable and the canary channel. The dialog starts from the rollout
 * that the parent had at opening, or loads it when that is missing, and keeps the user's choices
 * apart as changes. What the fields show is those changes laid over the rollout. Applying reads
 * the rollout once more, lays the same changes over it and sends both targets.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { errorMessage } from '~/platform/bridge/errors'
import type { RolloutTargets, SignageRollout } from '../../records'
import { signageApi } from '../../service'
import { VersionDistribution } from './VersionDistribution'
import { VersionField } from './VersionField'

interface RolloutDialogProps {
  /**
   * Null before the first one. Missing when it could not be loaded; the dialog then asks for it itself, since targets that it does
   * not know it would wipe.
   */
  rollout: SignageRollout | null | undefined
  versions: readonly string[]
  onClose(): void
  onSaved(): void
  onError(text: string): void
}

export function RolloutDialog({ rollout: given, versions, onClose, onSaved, onError }: RolloutDialogProps) {
  // Kept from the opening, so a refresh in the parent does not switch the dialog between the given
  // rollout and its own request.
  const [atOpening] = useState(given)
  // Only undefined starts a request. Null is a known answer, that there is no rollout yet, and the
  // fields are then simply empty.
  const asked = useLoad(atOpening === undefined ? 'rollout' : null, signageApi.getRollout)
  const rollout = atOpening === undefined ? asked.data : atOpening
  // Holds just the channels touched here. A channel set to none is held as null, which differs
  // from one that was left alone.
  const [changes, setChanges] = useState<Partial<RolloutTargets>>({})
  // Later spreads win, and spreading null or undefined adds nothing. With stable '1.2' loaded and
  // canary '1.3' chosen, the fields show both.
  const { stable_version = null, canary_version = null } = { ...rollout, ...changes }
  const apply = useAction(
    async () => {
      // If a colleague has moved stable to '1.4' meanwhile and only canary was changed here, '1.4'
      // is what goes back. The values from the opening would undo that step.
      const newest = { ...(await signageApi.getRollout()), ...changes }
      // Both targets are sent together, so a channel without one goes out as an explicit null.
      await signageApi.setRollout({ stable_version: newest.stable_version ?? null, canary_version: newest.canary_version ?? null })
      onSaved()
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )
  return (
    <Modal
      open
      busy={apply.isBusy}
      title="플레이어 버전 · 롤아웃"
      description="채널별 타겟 버전을 정합니다. 대상 화면은 새벽(03–05시)에 자동 갱신됩니다."
      onClose={onClose}
      bodyClassName="space-y-4"
      footer={
        <>
          <Button disabled={apply.isBusy} onClick={onClose}>
            닫기
          </Button>
          <Button variant="primary" busy={apply.isBusy} disabled={rollout === undefined} onClick={() => apply.run()}>
            적용
          </Button>
        </>
      }
    >
      {asked.error !== undefined && <ErrorStrip text={asked.error} onRetry={asked.reload} />}
      <div className="grid grid-cols-2 gap-3">
        <VersionField
          label="Canary 타겟 (선도 검증)"
          none="(없음)"
          versions={versions}
          value={canary_version}
          onChange={(version) => setChanges({ ...changes, canary_version: version })}
        />
        <VersionField
          label="Stable 타겟 (전체)"
          none="(없음)"
          versions={versions}
          value={stable_version}
          onChange={(version) => setChanges({ ...changes, stable_version: version })}
        />
      </div>
      <div className="space-y-1 text-muted text-small">
        <p>
          순서: 새 버전을 Canary 로 지정 → canary 화면 정상 확인 → Stable 로 올리면 전체 승격. 문제 시 Stable 을 이전 버전으로 바꾸면 롤백.
        </p>
        {versions.length === 0 && <p>등록된 릴리스가 없습니다. 게시 파이프라인(POST /signage/releases)으로 먼저 버전을 등록하세요.</p>}
      </div>
      <VersionDistribution rollout={rollout} />
    </Modal>
  )
}
