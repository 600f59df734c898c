/*
 * Draws the bottom bar of the event window: delete and share on the left, close and save on the
 * right. Saving, deleting and closing are left to the parent through callbacks, and the bar only
 * decides when they may be pressed. A deletion needs a second step, which for a repeating event is
 * the choice of a scope and for a single one a confirmation. Sharing runs apart from this, with a
 * dialog and state of its own.
 */
import { Share2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { toast } from '~/foundation/toast/toast'
import type { CalendarEvent, DeletionScope } from '~/platform/bridge/tool-records/calendar'
import { shareText, shareToChannel } from './share'

interface EditorFooterProps {
  /**
   * Undefined for a new event, which can be neither deleted nor shared, and whose save button
   * reads 등록.
   */
  event: CalendarEvent | undefined
  /**
   * Without it the delete and save buttons are missing, while sharing and closing remain.
   */
  canEdit: boolean
  isSaving: boolean
  isDeleting: boolean
  onSave(): void
  onDelete(event: CalendarEvent, scope: DeletionScope): void
  onClose(): void
}

export function EditorFooter({ event, canEdit, isSaving, isDeleting, onSave, onDelete, onClose }: EditorFooterProps) {
  const [isChoosingScope, setIsChoosingScope] = useState(false)
  // A running save also blocks deletion and the other way round. Closing stays possible during
  // both.
  const isBusy = isSaving || isDeleting

  // The choice of a scope takes the place of the confirmation, so its two delete buttons call
  // onDelete at once. A single event has no scope to choose and goes out with "all".
  async function askToDelete(doomed: CalendarEvent) {
    if (doomed.recurring) setIsChoosingScope(true)
    else if (await askConfirmation({ title: '이 일정을 삭제할까요?', confirmLabel: '삭제', variant: 'danger' })) onDelete(doomed, 'all')
  }

  return (
    <footer ref={keepClearOfCorner} className="shrink-0">
      {event && isChoosingScope && (
        <fieldset
          aria-label="반복 일정 삭제"
          className="flex flex-wrap items-center gap-1.5 border-rose-200 border-t bg-rose-50 px-4 py-2.5"
        >
          <span className="mr-auto font-semibold text-rose-700 text-small">반복 일정 삭제</span>
          <Button variant="danger" size="small" disabled={isBusy} onClick={() => onDelete(event, 'this')}>
            이 일정만
          </Button>
          <Button variant="danger" size="small" disabled={isBusy} onClick={() => onDelete(event, 'all')}>
            전체 시리즈
          </Button>
          <Button autoFocus variant="plain" size="small" onClick={() => setIsChoosingScope(false)}>
            취소
          </Button>
        </fieldset>
      )}
      <div className="flex h-14 items-center gap-1 border-line border-t pr-4 pl-2 narrow:h-16">
        {event && !isChoosingScope && (
          <>
            {canEdit && (
              <Button
                variant="plain-danger"
                className="px-2.5!"
                icon={<Trash2 size={14} />}
                disabled={isBusy}
                onClick={() => askToDelete(event)}
              >
                삭제
              </Button>
            )}
            <ShareButton event={event} />
          </>
        )}
        <Button className="mr-1 ml-auto" onClick={onClose}>
          닫기
        </Button>
        {canEdit && (
          <Button variant="primary" busy={isSaving} disabled={isBusy} onClick={onSave}>
            {event ? '수정' : '등록'}
          </Button>
        )}
      </div>
    </footer>
  )
}

/** Shares the event as it is saved, not as the form has it. */
function ShareButton({ event }: { event: CalendarEvent }) {
  const [isOpen, setIsOpen] = useState(false)
  async function send(channel: string, body: string) {
    // Has to come first: when it rejects, no success is announced and the dialog stays open.
    await shareToChannel(channel, body)
    toast('채널에 공유했습니다', 'success')
    setIsOpen(false)
  }
  return (
    <>
      <Button variant="plain" className="px-2.5!" icon={<Share2 size={14} />} onClick={() => setIsOpen(true)}>
        채널 공유
      </Button>
      <ChannelPickerDialog
        open={isOpen}
        title="채널에 일정 공유"
        recentKey="calendar-share"
        defaultBody={shareText(event)}
        onSend={send}
        onCancel={() => setIsOpen(false)}
      />
    </>
  )
}
