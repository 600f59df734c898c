/*
 * Signs the user out in two steps: the first button only swaps the row for a warning, and the
 * second one starts signOut. Cancelling goes back to the first state and is blocked while the
 * sign-out runs.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { signOut } from '~/foundation/store/sign-out'

export function LogoutSection({ onClose }: { onClose(): void }) {
  const [isAsked, setIsAsked] = useState(false)
  // onClose runs only after signOut has succeeded; on failure the warning stays in place, so the
  // user can try again.
  const { run: leave, isBusy: isLeaving } = useAction(() => signOut().then(onClose), { errorText: '로그아웃하지 못했습니다: ' })
  if (!isAsked) {
    return (
      <SettingsRow>
        <SettingsLabel label="로그아웃" description="이 기기에서 로그인 정보와 받은 메시지가 모두 삭제됩니다." />
        <Button variant="plain-danger" onClick={() => setIsAsked(true)}>
          로그아웃
        </Button>
      </SettingsRow>
    )
  }
  return (
    <SettingsRow stack>
      <p className="text-body">
        정말 로그아웃하시겠어요? 다시 사용하려면 통합 로그인을 새로 진행해야 합니다. 아직 보내지 못한 메시지, 쓰던 글, 제출하지 않은
        주간보고도 삭제됩니다.
      </p>
      <div className="flex shrink-0 justify-end gap-2">
        <Button disabled={isLeaving} onClick={() => setIsAsked(false)}>
          취소
        </Button>
        <Button variant="danger" busy={isLeaving} onClick={() => void leave()}>
          로그아웃
        </Button>
      </div>
    </SettingsRow>
  )
}
