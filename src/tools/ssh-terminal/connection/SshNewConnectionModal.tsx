import { type ChangeEvent, type FormEvent, useId } from 'react'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import {
  type ConnectionForm,
  type ConnectionRequest,
  type ConnectionStart,
  connectionRequest,
  emptySecrets,
  formOf,
  isValidConnection,
} from './connection-form'

interface SshNewConnectionModalProps {
  start: ConnectionStart
  onSubmit(request: ConnectionRequest): void
  onClose(): void
}

const keyPlaceholder = '-----BEGIN OPENSSH PRIVATE KEY-----\n…\n-----END OPENSSH PRIVATE KEY-----'

export function SshNewConnectionModal({ start, onSubmit, onClose }: SshNewConnectionModalProps) {
  const key = `ssh-connection:${start.user ?? ''}@${start.host ?? ''}:${start.port ?? ''}`
  const [typed, setTyped, endTyped] = useDraft(key, formOf(start))
  const [secrets, setSecrets, endSecrets] = useDraftInMemory(`${key}:login`, emptySecrets)
  const form: ConnectionForm = { ...typed, ...secrets }
  const formId = useId()
  const isValid = isValidConnection(form)

  const field = (name: keyof ConnectionForm) => ({
    value: form[name],
    autoComplete: 'off',
    onChange: ({ target }: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => {
      if (name in emptySecrets) setSecrets({ ...secrets, [name]: target.value })
      else setTyped({ ...typed, [name]: target.value })
    },
  })
  const end = () => {
    endTyped()
    endSecrets()
  }
  const close = () => {
    end()
    onClose()
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (!isValid) return
    onSubmit(connectionRequest(form))
    end()
  }
  return (
    <Modal
      open
      onClose={close}
      title="새 SSH 연결"
      size="lg"
      footer={
        <>
          <Button onClick={close}>취소</Button>
          <Button type="submit" form={formId} variant="primary" disabled={!isValid}>
            연결
          </Button>
        </>
      }
    >
      <form id={formId} data-scenario-target="ssh-new-connection-modal" onSubmit={submit} className="flex flex-col gap-3">
        <TextField autoFocus label="표시 이름 (선택)" placeholder="예: prod-db" {...field('label')} />
        <div className="flex gap-3">
          <TextField label="호스트 *" placeholder="192.168.0.10 또는 db.internal" className="flex-1" {...field('host')} />
          <TextField
            label="포트"
            className="w-24"
            inputMode="numeric"
            {...field('port')}
            onChange={({ target }) => setTyped({ ...typed, port: target.value.replace(/\D/g, '') })}
          />
        </div>
        <TextField label="사용자 *" placeholder="deploy" {...field('user')} />
        <FieldGroup label="인증 방식">
          <div className="flex gap-2">
            <ToggleButton pressed={form.method === 'password'} onClick={() => setTyped({ ...typed, method: 'password' })}>
              비밀번호
            </ToggleButton>
            <ToggleButton pressed={form.method === 'key'} onClick={() => setTyped({ ...typed, method: 'key' })}>
              개인키
            </ToggleButton>
          </div>
        </FieldGroup>
        {form.method === 'password' ? (
          <TextField label="비밀번호 *" type="password" {...field('password')} autoComplete="new-password" />
        ) : (
          <>
            <TextArea
              label="개인키 (PEM) *"
              rows={5}
              spellCheck={false}
              placeholder={keyPlaceholder}
              className="[&_textarea]:font-mono"
              {...field('privateKey')}
            />
            <TextField label="개인키 passphrase (있을 때만)" type="password" {...field('passphrase')} autoComplete="new-password" />
          </>
        )}
        <p className="text-muted text-small">
          첫 연결 시 호스트 키 fingerprint 확인 모달이 표시됩니다. 비밀번호/키는 서버 연결 직후 메모리에서 참조가 해제되며, 디스크에는
          저장되지 않습니다. (vault 에 저장하려면 비밀번호 도구를 이용하세요)
        </p>
      </form>
    </Modal>
  )
}
