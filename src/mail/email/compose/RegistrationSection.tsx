/*
 * Lets the writer choose the channels or projects a mail is registered with, or declare that it
 * has none and give a reason. The two exclude each other in the form: ticking '채널 없음' empties the
 * targets and disables the add button, and unticking clears the reason. A `fieldError` from the
 * session is shown below the fields, and the control it names gets the focus. That link rests on
 * the `name` attributes of the controls, which have to match the error's `field`.
 */
import { Plus, TriangleAlert } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Chip } from '~/foundation/kit/marks/Chip'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { longestReason, noChannelReasons } from '~/foundation/pickers/target-picker/channel-registration'
import { TargetPickerDialog } from '~/foundation/pickers/target-picker/TargetPickerDialog'
import { TargetIcon } from '~/foundation/pickers/target-picker/TargetRow'
import type { ChannelTarget } from '~/foundation/pickers/target-picker/targets'
import { bringIntoView } from '~/foundation/scrolling/bring-into-view'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import type { ComposeForm } from './session/form'
import type { EditForm } from './session/session'
import type { FieldError } from './session/state'

interface RegistrationSectionProps {
  form: ComposeForm
  edit: EditForm
  fieldError: FieldError | undefined
  clearFieldError(): void
}

/** Every mail is registered with channels or projects, or says why it cannot be. */
export function RegistrationSection({ form, edit, fieldError, clearFieldError }: RegistrationSectionProps) {
  const { targets, noChannel } = form
  const [pickerOpen, setPickerOpen] = useState(false)
  // A target is known by its slug, not its name: the slug keys the chips, decides which one is
  // removed, and tells the picker what to leave out.
  const chosenSlugs = targets.map(({ slug }) => slug)
  const slugOfNamesake = tellChannelsApart(targets)
  const section = useRef<HTMLElement>(null)
  // Each refusal brings an error of its own, which stays the same while its user types.
  useEffect(() => {
    // The add button is found as 'targets', the select as 'reason' and the text field as
    // 'reasonText'. The last two are mounted just while `noChannel` is set; if no control matches,
    // the focus stays where it is.
    if (fieldError) section.current?.querySelector<HTMLElement>(`[name="${fieldError.field}"]`)?.focus()
  }, [fieldError])

  // Opening the picker is taken as the answer to the error, so the message and the red border go
  // before a target has been picked.
  const openPicker = () => {
    clearFieldError()
    setPickerOpen(true)
  }
  const pick = (target: ChannelTarget) => {
    // Guards against a second copy of a target, which would also give two chips the same key. The
    // picker closes either way, so each opening adds one target at most.
    if (!chosenSlugs.includes(target.slug)) edit({ targets: [...targets, target] })
    setPickerOpen(false)
  }
  // Each direction clears the other side in the same edit, so the form never passes through a
  // state with both. Two chosen channels are gone after a tick, and unticking doesn't bring them
  // back.
  const exempt = (ticked: boolean) => edit(ticked ? { noChannel: true, targets: [] } : { noChannel: false, reasonCode: '', reasonText: '' })

  // The message is keyed by its text, so a different error mounts a new paragraph and
  // `bringIntoView` runs for it; the same text keeps the paragraph that is there.
  return (
    <section ref={section} aria-label="채널·프로젝트 등록" className="flex flex-col gap-2 py-2">
      <div className="flex flex-wrap items-center gap-1.5">
        <span {...tooltip('보낸 메일을 선택한 채널/프로젝트에도 등록합니다')} className="mr-1 font-medium text-small text-soft">
          채널·프로젝트 등록 <span className="text-rose-600">*</span>
        </span>
        {targets.map(({ slug, name, kind }) => (
          <Chip
            key={slug}
            text={withKey(name, slugOfNamesake({ slug, name }))}
            hint={name}
            startElement={<TargetIcon kind={kind} size={13} />}
            removeLabel="제거"
            onRemove={() => edit({ targets: targets.filter((other) => other.slug !== slug) })}
          />
        ))}
        <Button
          name="targets"
          size="small"
          variant={fieldError?.field === 'targets' ? 'plain-danger' : 'secondary'}
          className={fieldError?.field === 'targets' ? 'border border-rose-500' : undefined}
          icon={<Plus size={14} />}
          disabled={noChannel}
          onClick={openPicker}
        >
          추가
        </Button>
        <span {...tooltip('채널에 절대 등록할 수 없는 메일. 사유가 기록됩니다')} className="ml-auto flex text-small">
          <Checkbox label="채널 없음" checked={noChannel} onChange={exempt} />
        </span>
      </div>
      {noChannel && <ExemptionReason form={form} edit={edit} fieldError={fieldError} />}
      {fieldError && (
        <p key={fieldError.error} ref={bringIntoView} className="flex scroll-mb-2 items-center gap-1.5 text-rose-700 text-small">
          <TriangleAlert size={14} />
          {fieldError.error}
        </p>
      )}
      {pickerOpen && <TargetPickerDialog mode="select" excludeSlugs={chosenSlugs} onPick={pick} onCancel={() => setPickerOpen(false)} />}
    </section>
  )
}

/**
 * Mounted by the tick on '채널 없음', at which moment its ref brings it into view, as it may appear
 * below the visible part of the scrolling area. For the code 'other' the placeholder says that the
 * text is required; a refusal over it comes back in as `fieldError`.
 */
function ExemptionReason({ form, edit, fieldError }: Omit<RegistrationSectionProps, 'clearFieldError'>) {
  // `|| undefined` leaves `aria-invalid` off a field without an error instead of writing it as
  // false. The text field stops at `longestReason` characters, a limit that comes from the channel
  // registration module together with the list of reasons.
  return (
    <div ref={bringIntoView} className="flex flex-wrap gap-x-2 gap-y-1.5">
      <SelectField
        name="reason"
        aria-label="사유"
        aria-invalid={fieldError?.field === 'reason' || undefined}
        value={form.reasonCode}
        onChange={(event) => edit({ reasonCode: event.target.value })}
      >
        <option value="">사유 선택…</option>
        {optionsOf(noChannelReasons.map(({ code, label }) => [code, label]))}
      </SelectField>
      <TextField
        name="reasonText"
        aria-label="상세 사유"
        aria-invalid={fieldError?.field === 'reasonText' || undefined}
        placeholder={form.reasonCode === 'other' ? '사유를 입력하세요(필수)' : '상세 사유(선택)'}
        maxLength={longestReason}
        className="grow basis-48"
        value={form.reasonText}
        onChange={(event) => edit({ reasonText: event.target.value })}
      />
      <p className="w-full text-muted text-small">채널 없이 보낸 메일은 제목·수신자·사유가 감사 로그에 기록됩니다.</p>
    </div>
  )
}
