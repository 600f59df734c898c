/*
 * Lays out the form for editing a card: the picture with its crop area on one side, the contact
 * fields and the recognised text on the other. It keeps no state of its own. The picture, crop,
 * preview and recognition progress come from the editor, the field values come separately, and
 * each change goes back through a callback. That lets new and stored cards use the same form
 * although their fields are kept differently.
 */
import { ScanText } from 'lucide-react'
import { type ChangeEvent, type ReactNode, useId } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Fold } from '~/foundation/kit/panels/Fold'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { contactFieldIcons } from '../../contact-text/field-icons'
import type { ParsedContact } from '../../contact-text/parsed-contact'
import { shownFields } from '../field-labels'
import type { CardQuad } from '../image/quad'
import type { CardEditorState } from '../session/card-session'
import { CropFrame } from './CropFrame'

interface CardCropEditorProps {
  editor: CardEditorState
  /**
   * Passed apart from the editor, because for a stored card the values on show are those of its
   * draft.
   */
  fields: ParsedContact
  draftNotice?: ReactNode
  /** While it is saved. */
  busy: boolean
  onQuad(quad: CardQuad): void
  /** Gets the changed ones only. */
  onFields(typed: ParsedContact): void
  onRecognise(): void
  onSave(): void
  onCancel(): void
}

export function CardCropEditor({
  editor,
  fields,
  draftNotice,
  busy,
  onQuad,
  onFields,
  onRecognise,
  onSave,
  onCancel,
}: CardCropEditorProps) {
  // ocrProgress is null while no recognition runs, and rawText is empty until one has brought a
  // text.
  const { img, quad, croppedDataUrl, ocrProgress, rawText } = editor
  const extractLabel = rawText ? '텍스트 다시 추출' : '텍스트 추출'
  // Recognition and saving lock different buttons. While text is being extracted, saving is
  // blocked, so a card is not stored just before its recognised fields arrive, but cancelling
  // stays possible. While it is saved, both cancelling and a second save are blocked. A progress
  // of 0.42 shows as 42%.
  return (
    <div className="flex h-full @max-2xl:flex-col @max-2xl:overflow-y-auto">
      <div className="flex min-w-0 flex-1 flex-col gap-4 bg-sunken p-5 @max-2xl:h-[calc(45*var(--vh))] @max-2xl:flex-none">
        <CropFrame img={img} quad={quad} onChange={onQuad} />
        {croppedDataUrl && (
          <figure className="flex shrink-0 items-center justify-center gap-3">
            <figcaption className="text-muted text-small">크롭 미리보기</figcaption>
            <img src={croppedDataUrl} alt="" className="h-16 rounded-4 border border-line" />
          </figure>
        )}
      </div>
      <section aria-label="정보 필드" className="flex shrink-0 flex-col border-line @2xl:w-95 @2xl:border-l">
        <div className="flex h-12 shrink-0 items-center justify-between px-4">
          <h3 className="font-semibold text-ink">정보 필드</h3>
          <Button size="small" icon={<ScanText size={14} />} busy={ocrProgress !== null} onClick={onRecognise}>
            {ocrProgress ? `${Math.round(ocrProgress.progress * 100)}%` : extractLabel}
          </Button>
        </div>
        <div className="flex flex-1 flex-col gap-2.5 px-4 pb-4 @2xl:overflow-y-auto">
          {draftNotice}
          <CardFields fields={fields} onChange={onFields} />
          {rawText && (
            <Fold title="OCR 원본 텍스트">
              <pre className="max-h-40 select-text overflow-y-auto whitespace-pre-wrap rounded-8 bg-sunken p-2 font-mono text-small">
                {rawText}
              </pre>
            </Fold>
          )}
        </div>
        <div ref={keepClearOfCorner} className="flex shrink-0 gap-2 border-line border-t px-4 py-3">
          <Button disabled={busy} onClick={onCancel}>
            취소
          </Button>
          <Button variant="primary" className="flex-1" busy={busy} disabled={ocrProgress !== null} onClick={onSave}>
            {busy ? '저장 중…' : '저장'}
          </Button>
        </div>
      </section>
    </div>
  )
}

/**
 * Reports a change as an object with the one field that was typed in, so typing A as the company
 * gives { company: 'A' }, and the caller merges it. A missing value is shown as an empty string,
 * which keeps the input controlled from the start.
 */
function CardFields({ fields, onChange }: { fields: ParsedContact; onChange(typed: ParsedContact): void }) {
  return shownFields.map(({ field, label }) => (
    <CardField
      key={field}
      label={label}
      icon={contactFieldIcons[field]}
      multiline={field === 'notes'}
      value={fields[field] ?? ''}
      onChange={(value) => onChange({ [field]: value })}
    />
  ))
}

interface CardFieldProps {
  label: string
  icon: ReactNode
  multiline: boolean
  value: string
  onChange(value: string): void
}

function CardField({ label, icon, multiline, value, onChange }: CardFieldProps) {
  // Ties the label to its input, and stays distinct for each field although many are on the page.
  const id = useId()
  // The same props go to the textarea or the text field, hence the event type that covers both;
  // the caller gets just the text.
  const input = { id, value, onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => onChange(event.target.value) }
  return (
    <div>
      <label htmlFor={id} className="mb-1 flex items-center gap-1.5 font-medium text-small text-soft">
        {icon}
        {label}
      </label>
      {multiline ? <textarea {...input} rows={2} className="field field-tall resize-none" /> : <TextField {...input} autoComplete="off" />}
    </div>
  )
}
