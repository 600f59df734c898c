import { CalendarDays } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Refusal, useAction } from '~/foundation/async/use-action'
import { useSubscription } from '~/foundation/async/use-subscription'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import type { Point } from '~/foundation/geometry/measure'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import type { CalendarEvent, CalendarInfo, DeletionScope } from '~/platform/bridge/tool-records/calendar'
import { ColorDot } from '../events/marks'
import { isPartOf } from '../page/event-changes'
import { EditorFooter } from './EditorFooter'
import { EventFields } from './EventFields'
import { calendarOfForm, type EventForm, type EventSource, eventDraftKey, formProblem, loadEventForm, newEventDraftKey } from './event-form'
import { RsvpRow } from './RsvpRow'
import { createFromForm, updateFromForm } from './save-event'

export interface EventEditorProps extends EventSource {
  open: boolean
  /** The event as others have changed it since, or another occurrence of its series; shown until something is typed. */
  newest?: CalendarEvent
  /** Also called after a save or a deletion. */
  onClose(): void
  /** All that the user can see. */
  calendars: readonly CalendarInfo[]
  width?: number
  initial?: Point
  /** A new value brings the window to the front. Otherwise windows lie in the order in which they were used. */
  zIndex?: number
  /** Gets the server's event after a creation, an update or an answer. */
  onSaved(event: CalendarEvent): void
  /** Gets the occurrence's id with "this", the series' with "all". */
  onDeleted?(id: string, scope: DeletionScope): void
}

/** A window for one event, new or existing. Its form is loaded at each opening, and for another event. */
export function EventEditor(props: EventEditorProps) {
  const { open, event, defaultDate, defaultAttendees, draft } = props
  return open && <EditorWindow key={event?.id ?? JSON.stringify([defaultDate, defaultAttendees, draft])} {...props} />
}

function EditorWindow({ onClose, calendars, width = 520, initial, zIndex, onSaved, onDeleted, newest, ...source }: EventEditorProps) {
  const [{ event, opened }, setLoaded] = useState(() => ({ event: source.event, opened: loadEventForm(source) }))
  const draftKey = event ? eventDraftKey(event) : newEventDraftKey(opened, source.twin)
  const draft = useRecordDraft(draftKey, opened)
  const form = draft.fields
  // The page forgets it with the period that it shows.
  const [known, setKnown] = useState(event)
  if (newest && newest !== known) setKnown(newest)
  // What was typed is compared with the event that it was typed into.
  if (known && known !== event && known.id === event?.id && Object.keys(draft.changes).length === 0) {
    setLoaded({ event: known, opened: loadEventForm({ event: known }) })
  }
  const isGoneRef = useRef(false)
  useSubscription(api.onCalendarEvent, ({ type, event_id }) => {
    if (type === 'calendar.event_delete' && event && isPartOf(event, event_id)) isGoneRef.current = true
  })
  const close = () => {
    if (isGoneRef.current) handBackDraft(draftKey)
    onClose()
  }
  const myTag = useAppStore((state) => state.settings?.user_tag)
  const calendar = calendarOfForm(form, calendars)
  const canEdit = !event || event.owner_tag === myTag || calendar?.can_manage === true

  const saving = useAction(
    async () => {
      const saved = await (event ? updateFromForm(form, event, known) : createFromForm(form, calendar?.id))
      draft.end(event && draft.changes)
      onSaved(saved)
      onClose()
    },
    { errorText: '저장 실패: ' },
  )
  const [asksAboutSeries, setAsksAboutSeries] = useState(false)
  // Apart from the save, which disables the fields of a new event, while the one that can't be read is to get the focus.
  const { run: checkAndSave } = useAction(
    () => {
      requireReadFields()
      const problem = formProblem(form)
      if (problem) throw new Refusal(problem)
      if (known?.recurring) setAsksAboutSeries(true)
      else void saving.run()
    },
    { errorText: '저장 실패: ' },
  )
  const deleting = useAction(
    async ({ id, series_id, occurrence_date }: CalendarEvent, scope: DeletionScope) => {
      await api.calendar.deleteEvent(series_id, scope === 'this' ? { scope, occurrence: occurrence_date } : { scope })
      draft.end()
      onDeleted?.(scope === 'this' ? id : series_id, scope)
      toast('일정을 삭제했습니다', 'success')
      onClose()
    },
    { errorText: '삭제 실패: ' },
  )

  return (
    <FloatingPanel
      icon={<CalendarDays size={16} />}
      title={<EditorTitle form={form} calendar={calendar} untitled={event ? '일정 상세' : '새 일정'} />}
      width={width}
      initial={initial}
      bodyClassName="flex min-h-0 flex-1 flex-col"
      onClose={close}
    >
      <FormArea zIndex={zIndex}>
        <DraftNotice draft={{ ...draft, overruled: { ...draft.overruled, recurrence: undefined } }} />
        <EventFields
          event={event}
          calendars={calendars}
          form={form}
          // What is typed while a new event is being made would end with its window, and be in no event.
          disabled={!canEdit || (!event && saving.isBusy)}
          onChange={draft.change}
        />
      </FormArea>
      {event && <RsvpRow event={event} myTag={myTag} onSaved={onSaved} />}
      <EditorFooter
        event={event}
        canEdit={canEdit}
        isSaving={saving.isBusy}
        isDeleting={deleting.isBusy}
        onSave={checkAndSave}
        onDelete={deleting.run}
        onClose={close}
      />
      <ConfirmDialog
        open={asksAboutSeries}
        onClose={() => setAsksAboutSeries(false)}
        title="반복 일정 전체를 수정할까요?"
        description="지난 일정과 앞으로의 일정이 모두 바뀝니다."
        confirmLabel="수정"
        onConfirm={saving.run}
      />
    </FloatingPanel>
  )
}

/** Takes the focus when the window is opened or asked for again; the window with the focus is the one in front. */
function FormArea({ zIndex, children }: { zIndex: number | undefined; children: ReactNode }) {
  const area = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (zIndex !== undefined && !area.current?.contains(document.activeElement)) area.current?.focus()
  }, [zIndex])
  return (
    <div ref={area} tabIndex={-1} className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto p-4 outline-none">
      {children}
    </div>
  )
}

function describeTime({ allDay, start, end }: EventForm): string {
  const day = start ? formatMonthDayWeekday(new Date(start)) : '날짜 미정'
  const hours = start ? `${start.slice(11)}-${end.slice(11)}` : '시간 미정'
  return `${day} · ${allDay ? '종일' : hours}`
}

function EditorTitle({ form, calendar, untitled }: { form: EventForm; calendar: CalendarInfo | undefined; untitled: string }) {
  return (
    <>
      <p className="truncate text-reading leading-4.5">{form.title.trim() || untitled}</p>
      <p className="flex items-center gap-1 font-normal text-caption text-muted tracking-normal">
        {describeTime(form)}
        {calendar && (
          <>
            {' · '}
            <ColorDot color={calendar.color} size={6} />
            <span className="truncate">{calendar.name}</span>
          </>
        )}
      </p>
    </>
  )
}
