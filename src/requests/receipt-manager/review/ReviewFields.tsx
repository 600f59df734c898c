/*
 * Lays out the review form as a two-column grid over a form state that the caller owns. An edit
 * leaves through `onChange` as a change of that one field, and shows once the caller hands the
 * merged form back. The builders `text`, `amount` and `choice` return functions that wait for an
 * id; ReviewField makes the id, ties it to its label and calls them with it.
 */
import { Check } from 'lucide-react'
import type { ComponentProps } from 'react'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ProjectCodePicker } from '../project-picker/ProjectCodePicker'
import type { ReceiptFields, ReceiptMeta } from '../records'
import { defaultChoices, needsChecking, type ReceiptFormState } from './form-state'
import { ReviewField } from './ReviewField'

export interface ReviewFieldsProps {
  form: ReceiptFormState
  meta: ReceiptMeta
  onChange(change: ReceiptFields): void
}

export function ReviewFields({ form, meta, onChange }: ReviewFieldsProps) {
  // A field without a confidence entry counts as 1 and is not flagged, so a blank or stored form
  // shows no marks.
  const low = (field: keyof ReceiptFields) => needsChecking(form, field)
  const text = (field: 'vendor' | 'vendor_biz_no' | 'attendees' | 'memo', more?: ComponentProps<typeof TextField>) => (id: string) => (
    <TextField id={id} value={form[field] ?? ''} onChange={(event) => onChange({ [field]: event.target.value })} {...more} />
  )
  // Without a reading the amounts begin empty, and a text that can't be read gives its field back as it was.
  const emptied = form.editingId || form.ai_confidence !== undefined ? 0 : undefined
  // A recognised form has `ai_confidence` null or a number, never undefined, so clearing its VAT
  // reports 0, and a supply value of 1000 then gives a total of 1000. A blank new form reports
  // undefined, which comes back to the field as null.
  const amount = (field: 'supply_value' | 'vat' | 'total', className?: string) => (id: string) => (
    <NumberField
      id={id}
      unit="원"
      className={className}
      value={form[field] ?? null}
      onChange={(won) => onChange({ [field]: won ?? emptied })}
    />
  )
  // An unset field shows its default, such as 'etc' for the category, without reporting it through
  // `onChange`: the form keeps undefined until the user picks something.
  const choice = (field: keyof typeof defaultChoices, labels: Record<string, string>) => (id: string) => {
    const key = form[field] ?? defaultChoices[field]
    // A key that `labels` does not have gets an option of its own with the key as its text.
    // Without it the select would have no option matching its value.
    return (
      <SelectField id={id} className="w-full" value={key} onChange={(event) => onChange({ [field]: event.target.value })}>
        {optionsOf(Object.entries(labels))}
        {!Object.hasOwn(labels, key) && <option>{key}</option>}
      </SelectField>
    )
  }

  return (
    <div className="grid grid-cols-2 gap-3">
      <ReviewField label="상호" low={low('vendor')} wide>
        {text('vendor')}
      </ReviewField>
      <ReviewField label="사업자등록번호" low={low('vendor_biz_no')} wide>
        {text('vendor_biz_no', {
          placeholder: '000-00-00000',
          endElement: form.vendor_biz_no ? <ValidityMark isValid={form.vendor_biz_no_valid === true} /> : undefined,
        })}
      </ReviewField>
      <ReviewField label="거래일자" low={low('txn_date')}>
        {(id) => <DateField looksBack id={id} value={form.txn_date ?? ''} onChange={(txn_date) => onChange({ txn_date })} />}
      </ReviewField>
      <ReviewField label="증빙유형" low={low('evidence_type')}>
        {choice('evidence_type', meta.evidence_types)}
      </ReviewField>
      <ReviewField label="공급가액" low={low('supply_value')}>
        {amount('supply_value')}
      </ReviewField>
      <ReviewField label="부가세" low={low('vat')}>
        {amount('vat')}
      </ReviewField>
      <ReviewField label="합계" low={low('total')}>
        {amount('total', '[&_input]:font-semibold')}
      </ReviewField>
      <ReviewField label="결제수단">{choice('payment_method', meta.payment_methods)}</ReviewField>
      <ReviewField label="계정과목">
        {choice('category', Object.fromEntries(meta.categories.map(({ key, label }) => [key, label])))}
      </ReviewField>
      <ReviewField label="프로젝트">
        {(id) => <ProjectCodePicker id={id} value={form.project_code ?? ''} onChange={(project_code) => onChange({ project_code })} />}
      </ReviewField>
      {form.category === 'entertainment' && (
        <ReviewField label="참석자 (기업업무추진비)" wide>
          {text('attendees', { placeholder: '이름, 이름 …' })}
        </ReviewField>
      )}
      <ReviewField label="적요/메모" wide>
        {text('memo')}
      </ReviewField>
    </div>
  )
}

/**
 * The caller compares the verdict with true, so a number that recognition never judged also shows
 * the text that asks for a check. An empty number shows no mark.
 */
function ValidityMark({ isValid }: { isValid: boolean }) {
  if (isValid) return <Check size={16} strokeWidth={2.5} role="img" aria-label="검증됨" className="mr-1 text-emerald-600" />
  return <span className="pr-1 font-medium text-rose-700 text-small">검증요망</span>
}
