/*
 * Shows the editable part of a candidate card: title, times, all-day mark, repetition and place.
 * It holds no state of its own; each input reports the changed part of the form through onChange,
 * and the card merges it in.
 */
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { EndingFields, FrequencyField, IntervalField, WeekdayToggles } from '../../recurrence/RecurrenceFields'
import { withStart } from '../../recurrence/recurrence-form'
import { candidateRuleLimits } from '../draft-limits'
import type { CardForm } from './card-form'

/**
 * The keys are the values of the recurrence form's ending; 'never' is also compared with below.
 */
const endingLabels = { never: '계속 반복', until: '날짜까지', count: '횟수 지정' }

export function CandidateFields({ form, onChange }: { form: CardForm; onChange(changes: Partial<CardForm>): void }) {
  // Spread into each of the repetition controls, so they share one form and one handler. The
  // recurrence is fitted to the start on each render, not when the start changes, so the stored
  // one may lag behind. editedDraftOf applies the same withStart, which keeps what is saved equal
  // to what is shown.
  const rule = {
    form: withStart(form.recurrence, form.start),
    // Replaces the whole recurrence, because the card merges only the top level of the form.
    onChange: (recurrence: CardForm['recurrence']) => onChange({ recurrence }),
  }
  // The ending fields appear once a frequency is chosen.
  return (
    <div className="space-y-2">
      <TextField
        aria-label="일정 제목"
        placeholder="일정 제목"
        value={form.title}
        onChange={(event) => onChange({ title: event.target.value })}
      />
      <div className="grid grid-cols-[repeat(auto-fit,minmax(11rem,1fr))] gap-2">
        <DateTimeField aria-label="시작" value={form.start} onChange={(start) => onChange({ start })} />
        <DateTimeField aria-label="종료" value={form.end} onChange={(end) => onChange({ end })} />
      </div>
      <Checkbox label="종일 일정" checked={form.allDay} onChange={(allDay) => onChange({ allDay })} />
      <div className="space-y-2 rounded-6 bg-sunken p-2">
        <p className="font-medium text-small text-soft">반복</p>
        <div className="flex flex-wrap items-center gap-2">
          <FrequencyField {...rule} noneLabel="반복 안 함" />
          <IntervalField {...rule} max={candidateRuleLimits.interval} />
        </div>
        <WeekdayToggles {...rule} />
        {form.recurrence.freq && (
          <div className="flex flex-wrap items-center gap-2">
            <EndingFields {...rule} labels={endingLabels} />
            {form.recurrence.ending === 'never' && <span className="text-muted text-small">종료일이 없는 반복 일정입니다.</span>}
          </div>
        )}
      </div>
      <TextField
        aria-label="장소"
        placeholder="장소"
        value={form.location}
        onChange={(event) => onChange({ location: event.target.value })}
      />
    </div>
  )
}
