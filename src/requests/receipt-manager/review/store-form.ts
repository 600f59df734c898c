import { createTurns } from '~/foundation/async/pacing/in-turn'
import { readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { fittingValue } from '~/foundation/drafts/fitting-value'
import { isSame } from '~/foundation/edits/changed-fields'
import { entryOf } from '~/foundation/store/entry-of'
import { noFilters, type ReceiptFields, type ReceiptInput, type SaveAction } from '../records'
import { createReceipt, listReceipts, submitReceipt, updateReceipt } from '../service'
import { changesOf, inputOf, type ReceiptFormState } from './form-state'

const inTurn = createTurns()

/**
 * What was last sent for a new receipt, by its picture: it may be stored although its form is still there, or there again after
 * a look at something else or a reload.
 */
const sentKey = 'receipt-sent'
const sentBefore = (picture: string) => entryOf(fittingValue<Record<string, ReceiptInput>>(readDraft(sentKey), {}), picture)

async function findStored(picture: string, { txn_date: day = '' }: ReceiptInput) {
  const thatDay = await listReceipts({ ...noFilters, from: day, to: day }, 100)
  return thatDay.find(({ attachments }) => attachments[0]?.url === picture)
}

/**
 * Stores the form, once: an earlier try is looked for first, so that the next one pays nothing twice. Of a stored
 * receipt only what was typed is sent, since its owner may have changed the rest on another device.
 */
export const storeForm = (form: ReceiptFormState, typed: ReceiptFields, action: SaveAction): Promise<void> =>
  inTurn(() => store(form, typed, action))

async function store(form: ReceiptFormState, typed: ReceiptFields, action: SaveAction): Promise<void> {
  const input = inputOf(form, action)
  const picture = form.attachments?.[0]?.url ?? ''
  const sent = form.editingId ? undefined : sentBefore(picture)
  const id = form.editingId ?? (sent && (await findStored(picture, sent))?._id)
  if (!id) {
    writeDraft(sentKey, { [picture]: input })
    await createReceipt(input)
  } else if (!isSame(input, sent)) {
    await updateReceipt(id, form.editingId ? { ...changesOf(form, typed), action } : input)
    if (action === 'submit') await submitReceipt(id)
  }
}
