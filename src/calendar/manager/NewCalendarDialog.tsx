import { useId, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { toast } from '~/foundation/toast/toast'
import { fallbackCalendarColor } from '~/platform/bridge/tool-records/calendar'

/** With the names that a screen reader says. */
const calendarColorPalette = {
  [fallbackCalendarColor]: '청록',
  '#6366f1': '남색',
  '#ef4444': '빨강',
  '#f59e0b': '주황',
  '#10b981': '초록',
  '#3b82f6': '파랑',
  '#ec4899': '분홍',
  '#8b5cf6': '보라',
}

interface NewCalendarDialogProps {
  open: boolean
  onClose(): void
  onCreated(): Promise<void>
}

/** Closing it clears nothing, and a creation only the name. */
export function NewCalendarDialog({ open, onClose, onCreated }: NewCalendarDialogProps) {
  const [name, setName] = useState('')
  const [color, setColor] = useState(fallbackCalendarColor)
  const [isCompanyWide, setIsCompanyWide] = useState(false)
  const paletteName = useId()

  async function submitNewCalendar() {
    if (!name.trim()) return void toast('캘린더 이름을 입력하세요', 'error')
    await api.calendar.createCalendar({
      name: name.trim(),
      color,
      type: isCompanyWide ? 'team' : 'personal',
      visibility: isCompanyWide ? 'public' : 'private',
    })
    toast('캘린더를 만들었습니다', 'success')
    onClose()
    setName('')
    await onCreated()
  }
  const creating = useAction(submitNewCalendar, { errorText: '생성 실패: ' })

  return (
    <Modal
      open={open}
      onClose={onClose}
      size="sm"
      title="새 캘린더"
      bodyClassName="flex flex-col gap-4 pt-1"
      footer={
        <>
          <Button variant="plain" onClick={onClose}>
            취소
          </Button>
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
      <fieldset aria-label="색상" className="flex justify-between px-1">
        {Object.entries(calendarColorPalette).map(([swatch, label]) => (
          <input
            key={swatch}
            type="radio"
            name={paletteName}
            aria-label={label}
            checked={swatch === color}
            onChange={() => setColor(swatch)}
            style={{ color: swatch }}
            className="size-6 cursor-pointer appearance-none rounded-full bg-current ring-offset-2 checked:ring-2 narrow:size-8"
          />
        ))}
      </fieldset>
      <Checkbox label="전사 공개" checked={isCompanyWide} onChange={setIsCompanyWide} />
    </Modal>
  )
}
