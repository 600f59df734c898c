/*
 * Leads through the PIN's settings as a small state machine. mode picks the menu, the enrolment or
 * the removal, and done, once set, overrides them all with a closing message. Both children report
 * success by handing over the text for that message, so this dialog needs no knowledge of how they
 * work. The order of the early returns decides which screen wins.
 */
import { KeySquare, ShieldOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { vaultFailureText } from '../../failure-text'
import { useVaultLock } from '../../lock/use-vault-lock'
import { DoneDialog } from './DoneDialog'
import { PinEnrolForm } from './PinEnrolForm'

const doneShownMs = 1100

/** Enrols, replaces or removes this device's PIN. */
export function PinSettingsDialog({ onClose }: { onClose(): void }) {
  const { pin } = useVaultLock()
  // Read once, on opening: with a PIN the menu comes first, without one the enrolment. A later
  // change of pin.enrolled doesn't move the dialog by itself.
  const [mode, setMode] = useState<'menu' | 'enroll' | 'remove'>(pin.enrolled ? 'menu' : 'enroll')
  const [done, setDone] = useState<string>()
  const backToMenu = () => setMode('menu')

  // Comes before the modes, since mode still says 'remove' or 'enroll' after the work is done.
  // Nothing resets done, so the dialog can only close from here.
  if (done) return <DoneDialog title={done} shownMs={doneShownMs} onClose={onClose} />
  if (mode === 'remove') return <RemovePin onRemoved={setDone} onBack={backToMenu} onClose={onClose} />
  if (mode === 'menu') {
    return (
      <Modal
        open
        title="PIN 관리"
        description={`평소 잠금 해제용 4자리 PIN · 저장소: ${pin.backendName}`}
        closeOnBackdrop={false}
        onClose={onClose}
        footer={<Button onClick={onClose}>닫기</Button>}
      >
        <div className="flex flex-col gap-2">
          <MenuChoice icon={<KeySquare size={16} />} title="PIN 변경" text=" — 새 4자리 PIN 으로 교체" onClick={() => setMode('enroll')} />
          <MenuChoice
            icon={<ShieldOff size={16} />}
            title="PIN 해제"
            text=" — 이후 마스터 비밀번호로만 해제"
            onClick={() => setMode('remove')}
          />
        </div>
      </Modal>
    )
  }
  // Only enrolment gets this far. The menu and the removal are answered above, so an enrolled PIN
  // can still be removed while the store is unavailable.
  if (!pin.backendAvailable) {
    return (
      <Modal
        open
        title="PIN 사용 불가 환경"
        description={`OS 안전 저장소(${pin.backendName})를 사용할 수 없습니다.`}
        closeOnBackdrop={false}
        onClose={onClose}
        footer={<Button onClick={onClose}>닫기</Button>}
      >
        현재 환경에서는 PIN 을 안전하게 저장할 수 없어 마스터 비밀번호 전용으로만 동작합니다.
      </Modal>
    )
  }
  // Without an enrolled PIN there is no menu to go back to, and leaving onBack undefined turns the
  // form's back button into cancel.
  return <PinEnrolForm onEnrolled={setDone} onBack={pin.enrolled ? backToMenu : undefined} onClose={onClose} />
}

interface MenuChoiceProps {
  icon: ReactNode
  title: string
  text: string
  onClick(): void
}

function MenuChoice({ icon, title, text, onClick }: MenuChoiceProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className="flex items-center gap-2.5 rounded-8 border border-line-strong px-3 py-2.5 text-left text-soft transition-colors hover:bg-sunken"
    >
      {icon}
      <span>
        <b className="text-ink">{title}</b>
        {text}
      </span>
    </button>
  )
}

interface RemovePinProps {
  onRemoved(text: string): void
  onBack(): void
  onClose(): void
}

/**
 * Being a component of its own, it starts afresh on each visit: going back unmounts it, and an
 * earlier error is gone.
 */
function RemovePin({ onRemoved, onBack, onClose }: RemovePinProps) {
  const { clearPin } = useVaultLock()
  const { run, isBusy, error } = useAction(
    async () => {
      await clearPin()
      // Reached only when clearPin didn't throw. The parent then swaps this screen for the closing
      // message.
      onRemoved('PIN 해제 완료 — 이후 마스터 비밀번호로 해제')
    },
    { inline: true, errorText: vaultFailureText },
  )
  // There is nothing to type, so no form is involved and the button starts the action directly.
  // Both buttons are tied to isBusy, so that going back can't cut across a removal under way.
  return (
    <Modal
      open
      title="PIN 해제"
      description="OS 안전 저장소의 PIN 항목을 삭제합니다."
      closeOnBackdrop={false}
      busy={isBusy}
      onClose={onClose}
      footer={
        <>
          <Button variant="plain" disabled={isBusy} onClick={onBack}>
            뒤로
          </Button>
          <Button variant="danger" busy={isBusy} onClick={() => void run()}>
            {isBusy ? '해제 중…' : 'PIN 해제'}
          </Button>
        </>
      }
    >
      <p>
        해제 후에는 잠금 해제 시 <b>마스터 비밀번호</b>를 입력해야 합니다.
      </p>
      {error && <ErrorStrip text={error} />}
    </Modal>
  )
}
