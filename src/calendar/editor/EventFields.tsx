/*
 * Lays out the rows of the event form, from the title down to the description. The form's values
 * come in from the parent and nothing is stored here: each control reports just the field it edits
 * through onChange and shows the new value once it comes back in form. The two time rows and the
 * recurrence row get the same form, handler and disabled flag as a bundle. What they show may be
 * derived from the form, such as a day without its time or a rule that follows the start.
 */
import { Repeat } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Switch } from '~/foundation/kit/choices/Switch'
import { toggled } from '~/foundation/kit/choices/toggled'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { tellApart, withKey } from '~/foundation/text/tell-apart'
import type { CalendarEvent, CalendarInfo } from '~/platform/bridge/tool-records/calendar'
import { AttendeeList } from '../attendees/AttendeeList'
import { dayPart } from '../events/field-time'
import { ColorDot } from '../events/marks'
import { EndingFields, FrequencyField, IntervalField, WeekdayToggles } from '../recurrence/RecurrenceFields'
import { type RecurrenceForm, ruleOfForm, withStart } from '../recurrence/recurrence-form'
import { formatRecurrence } from '../recurrence/summary'
import { calendarOfForm, type EventForm, writableCalendars } from './event-form'
import { FormRow } from './FormRow'

/**
 * Minutes before the start, as form.reminders holds them; 1440 is 24 × 60. A stored reminder with
 * another number has no button here.
 */
const reminderOptions = [
  { minutes: 0, label: '정시' },
  { minutes: 10, label: '10분 전' },
  { minutes: 30, label: '30분 전' },
  { minutes: 60, label: '1시간 전' },
  { minutes: 1440, label: '1일 전' },
]

const endingLabels = { never: '계속', until: '날짜까지', count: '횟수' }

interface FormProps {
  form: EventForm
  /**
   * Gets only the changed fields, so the receiver has to lay them over the rest of the form.
   */
  onChange(change: Partial<EventForm>): void
  disabled: boolean
}

interface EventFieldsProps extends FormProps {
  /**
   * Undefined while a new event is being made. It decides between choosing a calendar and merely
   * showing it, while the values in the fields come from form.
   */
  event: CalendarEvent | undefined
  calendars: readonly CalendarInfo[]
}

const nameOf = ({ name }: CalendarInfo) => name
/** Who can read what is entered there. */
const readersOf = ({ visibility }: CalendarInfo) => (visibility === 'public' ? '공개' : '비공개')

/**
 * A new event gets the focus in its title and a choice among the writable calendars; a stored one
 * shows its calendar as a fixed label. The registrant appears only if the event names an owner.
 * The attendee list is made read-only by withholding its onChange, not by a disabled flag.
 */
export function EventFields({ event, calendars, ...fields }: EventFieldsProps) {
  // After event and calendars are taken out, fields is exactly FormProps, ready to be spread into
  // the rows below.
  const { form, onChange, disabled } = fields
  const calendar = calendarOfForm(form, calendars)
  // Names alone may not do, as two calendars can share one. The visibility is offered as the
  // distinguishing word: of two calendars named 팀, one could be marked 공개 and the other 비공개. The
  // whole list is needed for this, not just the writable part.
  const readersOfNamesake = tellApart(calendars, nameOf, readersOf)
  const shownName = (info: CalendarInfo) => withKey(info.name, readersOfNamesake(info))
  return (
    <>
      <FormRow label="제목">
        <TextField
          autoFocus={!event}
          aria-label="제목"
          placeholder="일정 제목"
          className="w-full"
          value={form.title}
          disabled={disabled}
          onChange={(typed) => onChange({ title: typed.target.value })}
        />
      </FormRow>
      <FormRow label="캘린더">
        {event ? (
          <FixedCalendar color={calendar?.color} name={calendar && shownName(calendar)}>
            {event.recurring && <Tag tone="indigo">반복</Tag>}
          </FixedCalendar>
        ) : (
          <SelectField
            aria-label="캘린더"
            className="w-full"
            value={calendar?.id ?? ''}
            onChange={(chosen) => onChange({ calendarId: chosen.target.value })}
          >
            {optionsOf(writableCalendars(calendars).map((info) => [info.id, shownName(info)]))}
          </SelectField>
        )}
      </FormRow>
      {event?.owner_tag && (
        <FormRow label="등록자">
          <RegistrantChip tag={event.owner_tag} createdAt={event.created_at} />
        </FormRow>
      )}
      <FormRow label="종일">
        <Switch label="종일 일정" checked={form.allDay} disabled={disabled} onChange={(allDay) => onChange({ allDay })} />
      </FormRow>
      <MomentRow label="시작" edge="start" timeOfWholeDay="00:00" {...fields} />
      <MomentRow label="종료" edge="end" timeOfWholeDay="23:59" {...fields} />
      <RecurrenceRow {...fields} />
      <FormRow label="알림">
        {reminderOptions.map(({ minutes, label }) => (
          <ToggleButton
            key={minutes}
            className="narrow:px-1.5"
            pressed={form.reminders.includes(minutes)}
            disabled={disabled}
            onClick={() => onChange({ reminders: toggled(form.reminders, minutes) })}
          >
            {label}
          </ToggleButton>
        ))}
      </FormRow>
      <FormRow label="장소">
        <TextField
          aria-label="장소"
          placeholder="회의실·주소 등"
          className="w-full"
          value={form.location}
          disabled={disabled}
          onChange={(typed) => onChange({ location: typed.target.value })}
        />
      </FormRow>
      <FormRow label="참석">
        <AttendeeList attendees={form.attendees} onChange={disabled ? undefined : (attendees) => onChange({ attendees })} />
      </FormRow>
      <FormRow label="설명">
        <TextArea
          aria-label="설명"
          placeholder="설명(선택)"
          rows={3}
          className="w-full"
          value={form.description}
          disabled={disabled}
          onChange={(typed) => onChange({ description: typed.target.value })}
        />
      </FormRow>
    </>
  )
}

/**
 * The defaults step in when the event's calendar is not among those passed in: both props are then
 * undefined, and a dash with a grey dot is shown.
 */
function FixedCalendar({ name = '—', color = '#999', children }: { name?: string; color?: string; children: ReactNode }) {
  return (
    <>
      <span
        {...tooltip('일정 생성 후 캘린더는 변경할 수 없습니다')}
        className="flex h-6 min-w-0 items-center gap-1.5 rounded-6 bg-well px-2 text-small"
      >
        <ColorDot color={color} />
        <span className="truncate">{name}</span>
      </span>
      {children}
    </>
  )
}

/**
 * Without a creation date only the name is shown; a null date must not reach the Date constructor,
 * which would turn it into 1970.
 */
function RegistrantChip({ tag, createdAt }: { tag: string; createdAt: string | null }) {
  const name = useDisplayName(tag, tag)
  return (
    <p>
      {name} {createdAt && <span className="text-muted text-small">· {formatMonthDayWeekday(new Date(createdAt))} 등록</span>}
    </p>
  )
}

interface MomentRowProps extends FormProps {
  label: string
  /**
   * Names the field of the form that this row reads and writes.
   */
  edge: 'start' | 'end'
  /** The time that goes with a date chosen for an all-day event. */
  timeOfWholeDay: string
}

/**
 * For an all-day event only the day is shown, but the form keeps the full moment. Switching 종일 on
 * leaves 2026-03-05T14:00 as it is, so switching it off again brings 14:00 back. Choosing a day
 * does replace the time: the 7th becomes 2026-03-07T00:00 in the start row and 2026-03-07T23:59 in
 * the end row. A cleared day stays an empty string instead of becoming a bare T00:00, so the check
 * before saving can still tell that it is missing.
 */
function MomentRow({ label, edge, timeOfWholeDay, form, onChange, disabled }: MomentRowProps) {
  const field = { 'aria-label': label, className: 'w-full', disabled }
  const change = (moment: string) => onChange(edge === 'start' ? { start: moment } : { end: moment })
  return (
    <FormRow label={label}>
      {form.allDay ? (
        <DateField {...field} value={dayPart(form[edge])} onChange={(day) => change(day && `${day}T${timeOfWholeDay}`)} />
      ) : (
        <DateTimeField {...field} value={form[edge]} onChange={change} />
      )}
    </FormRow>
  )
}

function RecurrenceRow({ form, onChange, disabled }: FormProps) {
  // The rule as it reads with the start now in the form. It is derived at each render and not
  // written back, so moving the start alone reports no change to the recurrence.
  const shown = withStart(form.recurrence, form.start)
  // The controls edit the derived rule, so the first change made by hand also carries over what
  // the start had altered in it.
  const fields = { form: shown, disabled, onChange: (recurrence: RecurrenceForm) => onChange({ recurrence }) }
  // Doubles as the switch for the rest of the row: while it is empty, interval, weekdays and
  // ending are hidden and only the frequency can be chosen.
  const summary = formatRecurrence(ruleOfForm(shown))
  return (
    <FormRow label="반복">
      <FrequencyField {...fields} noneLabel="안 함" />
      {summary && (
        <>
          <IntervalField {...fields} max={99} />
          <div className="flex w-full flex-col items-start gap-2 pt-0.5">
            <Tag tone="indigo">
              <Repeat size={12} />
              {summary}
            </Tag>
            <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
              <WeekdayToggles {...fields} />
              <div className="flex gap-1.5">
                <EndingFields {...fields} labels={endingLabels} />
              </div>
            </div>
          </div>
        </>
      )}
    </FormRow>
  )
}
