/*
 * Adds somebody by a typed name, an email address or both. The button and Enter run the same
 * action, which checks the input, looks for a repeat, and only then hands the attendee over and
 * empties the fields. After a refusal the text stays, so that it can be corrected.
 */
import { type KeyboardEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isValidEmail } from '~/foundation/text/email-address'
import { toast } from '~/foundation/toast/toast'
import type { EventAttendee } from '~/platform/bridge/tool-records/calendar'
import { type AttendeeTabProps, attendeeKey } from './attendee'

export function ExternalAttendeeTab({ existingKeys, onAdd }: AttendeeTabProps) {
  const [typedName, setTypedName] = useState('')
  const [typedEmail, setTypedEmail] = useState('')

  const { run: add } = useAction(() => {
    const name = typedName.trim()
    const email = typedEmail.trim()
    if (!name && !email) throw new Error('이름 또는 이메일을 입력하세요')
    if (email && !isValidEmail(email)) throw new Error('이메일 형식이 올바르지 않습니다')
    // Without a name the address doubles as the name. An empty address is left out instead of
    // being stored as an empty string.
    const attendee: EventAttendee = { display_name: name || email, ...(email && { email }), kind: 'external' }
    // The key is the address if there is one, otherwise the name, so the same address under
    // another name is a repeat. Without this check withAttendees would drop the repeat while the
    // toast reported success.
    if (existingKeys.has(attendeeKey(attendee))) return void toast('이미 추가된 참석자입니다', 'info')
    onAdd(attendee)
    toast('외부 참석자를 추가했습니다', 'success')
    setTypedName('')
    setTypedEmail('')
  })
  const addOnEnter = (event: KeyboardEvent) => isEnter(event) && add()

  return (
    <>
      <p className="text-muted text-small">시스템(디렉터리)에 없는 사람을 이름·이메일로 직접 추가합니다.</p>
      <TextField
        autoFocus
        label="이름"
        placeholder="홍길동"
        value={typedName}
        onChange={(event) => setTypedName(event.target.value)}
        onKeyDown={addOnEnter}
      />
      <TextField
        label="이메일 (선택)"
        placeholder="name@example.com"
        inputMode="email"
        value={typedEmail}
        onChange={(event) => setTypedEmail(event.target.value)}
        onKeyDown={addOnEnter}
      />
      <Button variant="primary" onClick={add}>
        외부 참석자 추가
      </Button>
    </>
  )
}
