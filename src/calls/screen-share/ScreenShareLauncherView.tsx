/*
 * Shows an empty state whose one button asks the host for the sender's window and hands the
 * outcome to reportRefusedWindow. It keeps no state, so pressing again simply asks again.
 */
import { ScreenShare } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { reportRefusedWindow } from '~/foundation/window/refused-window'

/** Leads to the sender's window, where everything else is chosen. */
export function ScreenShareLauncherView() {
  return (
    <EmptyState
      icon={<ScreenShare size={20} />}
      title="화면 공유 / 회의실 캐스트"
      description="공유할 화면·창을 골라 채널이나 상대에게 실시간으로 전송합니다."
      action={
        <Button variant="primary" onClick={() => reportRefusedWindow(api.screenShare.openSender({}))}>
          화면 공유 시작
        </Button>
      }
    />
  )
}
