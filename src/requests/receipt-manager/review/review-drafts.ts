import { endDraft, readDraft, writeDraft, writeDraftInMemory } from '~/foundation/drafts/drafts'
import { fittingValue } from '~/foundation/drafts/fitting-value'
import type { PhoneFile } from '~/foundation/phone-upload/phone-pickup'
import type { ReceiptFields } from '../records'
import { blankForm, type ReceiptFormState } from './form-state'

/* What is typed into the review form outlives it: a new receipt is there again with its tool, a stored one when it is edited again. */

interface TypedReview {
  form: ReceiptFormState
  typed: ReceiptFields
  image?: File
}

const keyOf = ({ editingId }: Pick<ReceiptFormState, 'editingId'>) => (editingId ? `receipt:${editingId}` : 'receipt-new')
const nothingTyped: ReceiptFields = {}

export const endReviewDraft = (form: ReceiptFormState): void => endDraft(keyOf(form))

export function keepReviewDraft({ form, typed, image }: TypedReview): void {
  const key = keyOf(form)
  endDraft(key)
  if (Object.keys(typed).length === 0) return
  if (form.editingId) writeDraft(key, typed)
  else if (form.attachments?.length) writeDraft(key, { form, typed })
  // The picture is not stored yet, and must not lie on the device.
  else writeDraftInMemory(key, { form, typed, image })
}

export const typedBefore = (form: ReceiptFormState): ReceiptFields => fittingValue(readDraft(keyOf(form)), nothingTyped)

/** Whether the form of a stored receipt has kept changes. */
export const hasReviewDraft = (editingId: string): boolean => readDraft(keyOf({ editingId })) !== undefined

/** The new receipt that was left half-written. */
export function leftReview(): TypedReview | undefined {
  const empty: TypedReview = { form: blankForm(''), typed: nothingTyped, image: undefined }
  const left = readDraft(keyOf(empty.form))
  return left === undefined ? undefined : fittingValue(left, empty)
}

const waitingKey = 'receipts-waiting'

/** Pictures whose turn had not come, or whose form nobody had touched, when the tool was left: on a colleague's notice, say. */
export function keepPictures(pictures: (File | PhoneFile)[]): void {
  if (pictures.length > 0) writeDraftInMemory(waitingKey, [...takeKeptPictures(), ...pictures])
}

export function takeKeptPictures(): (File | PhoneFile)[] {
  const pictures = fittingValue<(File | PhoneFile)[]>(readDraft(waitingKey), [])
  endDraft(waitingKey)
  return pictures
}
