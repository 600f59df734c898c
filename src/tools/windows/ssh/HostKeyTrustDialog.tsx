/*
 * Asks whether to trust a host key seen for the first time, so that its fingerprint can be
 * compared with one from the server's administrator. Like the dialog for a changed key, it only
 * reports the answer through its callbacks and stays until its owner stops rendering it.
 */
import { Check, KeyRound, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { DetailLine } from './DetailLine'
import type { HostKeyPrompt } from './use-ssh-session'

/**
 * Shared by both host key dialogs, so that the session window can pick either one and pass it the
 * same props.
 */
export interface HostKeyDialogProps {
  prompt: HostKeyPrompt
  onApprove(): void
  onReject(): void
}

/**
 * Leaving without an answer would keep the connection waiting for one, so the modal gets a handler
 * that does nothing, and its other ways out are turned off.
 */
const neverByItself = () => undefined

/** Shows the key of a server that is new to this machine. */
export function HostKeyTrustDialog({ prompt: { host, port, keyType, fingerprint }, onApprove, onReject }: HostKeyDialogProps) {
  return (
    <Modal
      open
      onClose={neverByItself}
      closeOnBackdrop={false}
      closeOnEsc={false}
      showCloseButton={false}
      size="lg"
      icon={<KeyRound size={18} />}
      title="첫 연결 — 호스트 키 확인"
      footer={
        <>
          <Button icon={<X size={14} />} onClick={onReject}>
            취소
          </Button>
          <Button variant="primary" icon={<Check size={14} />} onClick={onApprove}>
            신뢰하고 저장
          </Button>
        </>
      }
    >
      <p>
        <b className="font-mono">
          {host}:{port}
        </b>{' '}
        의 호스트 키가 처음입니다. 아래 fingerprint 가 서버 관리자가 알려준 값과 <b>정확히 일치하는지</b> 확인하세요.
      </p>
      <dl className="my-3 rounded-8 bg-sunken px-3 py-2">
        <DetailLine label="키 종류">{keyType}</DetailLine>
        <DetailLine label="Fingerprint" monospaced>
          {fingerprint}
        </DetailLine>
      </dl>
      <p className="text-muted text-small">
        승인하면 이 키가 알려진 호스트 목록에 저장되어 다음 연결부터는 자동으로 검증됩니다. 키가 변경되면 즉시 경고가 표시됩니다.
      </p>
    </Modal>
  )
}
