/*
 * Asks for the name, colour and reach of a new calendar and creates it. The name lives in a draft,
 * the other two in plain state that neither closing nor creating resets. Cancelling goes through
 * close, which keeps the name, while a successful creation clears it and then has the owner
 * reload.
 */
import { useState } from 'react'
import { Refusal, useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { ColorChoice } from '~/foundation/kit/choices/ColorChoice'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import { fallbackCalendarColor } from '~/platform/bridge/tool-records/calendar'

/**
 * The first one is also the initial state of `color`, so a swatch is already chosen when the
 * dialog first opens.
 */
const calendarColors = [
  { value: fallbackCalendarColor, name: '청록' },
  { value: '#6366f1', name: '남색' },
  { value: '#ef4444', name: '빨강' },
  { value: '#f59e0b', name: '주황' },
  { value: '#10b981', name: '초록' },
  { value: '#3b82f6', name: '파랑' },
  { value: '#ec4899', name: '분홍' },
  { value: '#8b5cf6', name: '보라' },
]

interface NewCalendarDialogProps {
  open: boolean
  onClose(): void
  onCreated(): Promise<void>
}

/** As long as the page is shown, it opens as it was left, and after a creation without the name. */
export function NewCalendarDialog({ open, onClose, onCreated }: NewCalendarDialogProps) {
  const [leftName, setLeftName] = useState('')
  const [name, setName, endName] = useDraft('new-calendar', leftName)
  const [color, setColor] = useState(fallbackCalendarColor)
  // One choice decides two fields of the request: ticked gives 'team' and 'public', otherwise
  // 'personal' and 'private'.
  const [isCompanyWide, setIsCompanyWide] = useState(false)

  // For leaving without creating. submitNewCalendar calls onClose itself, since this would keep
  // the name it has just used.
  function close() {
    setLeftName(name)
    endName()
    onClose()
  }
  async function submitNewCalendar() {
    // A name of nothing but spaces is refused before the bridge is called; ' Team ' is sent as
    // 'Team'.
    if (!name.trim()) throw new Refusal('캘린더 이름을 입력하세요')
    // If this rejects, nothing below runs: the dialog stays open with what was entered.
    await api.calendar.createCalendar({
      name: name.trim(),
      color,
      type: isCompanyWide ? 'team' : 'personal',
      visibility: isCompanyWide ? 'public' : 'private',
    })
    toast('캘린더를 만들었습니다', 'success')
    onClose()
    setLeftName('')
    endName(name)
    // Comes last, so the dialog is already told to close while the list reloads.
    await onCreated()
  }
  // Enter in the name field and the primary button both run this same action.
  const creating = useAction(submitNewCalendar, { errorText: '생성 실패: ' })

  return (
    <Modal
      open={open}
      onClose={close}
      size="sm"
      title="새 캘린더"
      bodyClassName="flex flex-col gap-4 pt-1"
      footer={
        <>
          <Button onClick={close}>취소</Button>
          <Button variant="primary" busy={creating.isBusy} onClick={creating.run}>
            만들기
          </Button>
        </>
      }
    >
      <TextField
        autoFocus
        aria-label="캘린더 이름"
        placeholder="캘린더 이름"
        value={name}
        onChange={(event) => setName(event.target.value)}
        onKeyDown={(event) => isEnter(event) && creating.run()}
      />
      <ColorChoice label="색상" colors={calendarColors} value={color} onChange={setColor} className="justify-between px-1" />
      <Checkbox label="전사 공개" checked={isCompanyWide} onChange={setIsCompanyWide} />
    </Modal>
  )
}
