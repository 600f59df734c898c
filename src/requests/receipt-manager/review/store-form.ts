import { createTurns } from '~/foundation/async/pacing/in-turn'
import { isSame } from '~/foundation/edits/changed-fields'
import { noFilters, type ReceiptFields, type ReceiptInput, type SaveAction } from '../records'
import { createReceipt, listReceipts, submitReceipt, updateReceipt } from '../service'
import { changesOf, inputOf, type ReceiptFormState } from './form-state'

const inTurn = createTurns()

/** What was sent for a new receipt's picture: it may be stored although its form is still there, or there again. */
const sentBefore = new Map<string, ReceiptInput>()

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
  const sent = form.editingId ? undefined : sentBefore.get(picture)
  const id = form.editingId ?? (sent && (await findStored(picture, sent))?._id)
  if (!id) {
    sentBefore.set(picture, input)
    await createReceipt(input)
  } else if (!isSame(input, sent)) {
    await updateReceipt(id, form.editingId ? { ...changesOf(form, typed), action } : input)
    if (action === 'submit') await submitReceipt(id)
  }
}
