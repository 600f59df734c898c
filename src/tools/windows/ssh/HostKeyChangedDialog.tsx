/*
 * Asks whether to accept a host key that differs from the stored one, showing the old fingerprints
 * above the new one. It decides nothing itself: the two buttons call `onApprove` and `onReject`,
 * and the owner takes the dialog away by no longer rendering it. Rejecting is the prominent choice
 * here and asks for the focus, while approving is styled as dangerous.
 */
import { Check, ShieldAlert, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { HostKeyDialogProps } from './HostKeyTrustDialog'

/**
 * The modal wants an `onClose`, but closing is not an answer. With backdrop, Esc and close button
 * turned off as well, the question stays until one of the buttons is pressed.
 */
const neverByItself = () => undefined

/** Warns that a known server presents another key, or that somebody else does. */
export function HostKeyChangedDialog({ prompt, onApprove, onReject }: HostKeyDialogProps) {
  // The earlier fingerprints may be absent from the prompt. They then count as an empty list, and
  // the section for the old key says that there is none. Where there are several, each gets its
  // own line and is its own React key.
  const { host, port, keyType, fingerprint, previousFingerprints = [] } = prompt
  return (
    <Modal
      open
      onClose={neverByItself}
      closeOnBackdrop={false}
      closeOnEsc={false}
      showCloseButton={false}
      size="lg"
      variant="danger"
      alarm
      icon={<ShieldAlert size={18} />}
      title="⚠ 호스트 키 변경 감지"
      footer={
        <>
          <Button variant="plain-danger" icon={<Check size={14} />} onClick={onApprove}>
            변경 승인 (위험)
          </Button>
          <Button autoFocus variant="primary" icon={<X size={14} />} onClick={onReject}>
            거부 (안전)
          </Button>
        </>
      }
    >
      <p>
        <span className="font-mono">
          {host}:{port}
        </span>{' '}
        의 호스트 키가 저장된 값과 다릅니다. <b>중간자 공격(MITM)</b> 가능성이 있습니다.
      </p>
      <div className="my-3 divide-y divide-line rounded-8 bg-sunken px-3">
        <section className="py-2">
          <h3 className="font-semibold text-small text-soft">기존 키</h3>
          {previousFingerprints.length === 0 && <p>없음</p>}
          {previousFingerprints.map((previous) => (
            <p key={previous} className="break-all font-mono">
              {previous}
            </p>
          ))}
        </section>
        <section className="py-2">
          <h3 className="font-semibold text-small text-soft">새 키 ({keyType})</h3>
          <p className="break-all font-bold font-mono text-ink">{fingerprint}</p>
        </section>
      </div>
      <p className="text-rose-700 text-small">
        <b>변경이 의도된 경우</b> (서버 재설치 / 키 회전 등) 에만 승인하세요. 확신이 없으면 즉시 거부하고 서버 관리자에게 확인하세요.
      </p>
    </Modal>
  )
}
