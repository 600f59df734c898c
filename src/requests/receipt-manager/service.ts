/*
 * Holds the server calls for receipts, with a separate route client for the annotations on their
 * images. Answers whose content is used pass through a reader before a caller gets them, whereas
 * calls that only change something name no reader. The export goes a step further and hands the
 * downloaded data to the device.
 */
import { saveBlob } from '~/foundation/files/save-file'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { statusAndReason } from '~/foundation/server/refusal-text'
import { createRouteClient, formOf } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import { readAnnotation } from '~/platform/bridge/readers/messages'
import type { AnnotationShape } from '~/platform/bridge/records'
import { type ReceiptFilters, type ReceiptInput, readExtraction, readReceipt, readReceiptMeta, readReceiptStats } from './records'

const receiptsBasePath = '/api/v1/receipts'
const receipts = createRouteClient(receiptsBasePath, statusAndReason)
const annotations = createRouteClient('/api/v1/annotations/receipt')

export const listReceiptCategories = () => receipts.get('/categories', { read: readReceiptMeta })
/**
 * The list arrives wrapped in an object, so `items` is taken out and its entries read one by one.
 * `limit` is set after the filters and would win over a field of that name.
 */
export const listReceipts = (filters: ReceiptFilters, limit: number) =>
  receipts.get('/', { query: { ...filters, limit }, read: fieldOf('items', listOf(readReceipt)) })
export const getReceiptStats = (filters: ReceiptFilters) => receipts.get('/stats', { query: filters, read: readReceiptStats })
export const getReceipt = (id: string) => receipts.get(routePath`/${id}`, { read: readReceipt })

export const createReceipt = (body: ReceiptInput) => receipts.post('/', { body })
export const updateReceipt = (id: string, body: ReceiptInput) => receipts.patch(routePath`/${id}`, { body })
export const submitReceipt = (id: string) => receipts.post(routePath`/${id}/submit`)
/**
 * An empty comment counts as none: the request then has no body at all, where a rejection sends
 * its comment as it is.
 */
export const approveReceipt = (id: string, comment?: string) =>
  receipts.post(routePath`/${id}/approve`, { body: comment ? { comment } : undefined })
export const rejectReceipt = (id: string, comment: string) => receipts.post(routePath`/${id}/reject`, { body: { comment } })
export const deleteReceipt = (id: string) => receipts.delete(routePath`/${id}`)

/** Stores the image and reads it. An answer whose `ok` is false is no failure: it still names the stored image. */
export const extractReceipt = (file: File) => receipts.post('/extract', { body: formOf({ file }), read: readExtraction })
/** Reads the stored image again, and changes nothing. */
export const reextractReceipt = (id: string) => receipts.post(routePath`/${id}/reextract`, { read: readExtraction })

/** Saves the bundle for the tax accountant on this device. Its period is the month of the first day. */
export async function exportReceipts(filters: ReceiptFilters): Promise<void> {
  // A range from 2024-05-20 to 2024-06-10 gives the period `2024-05`. Without a first day the
  // period is empty, and the suggested file name becomes `receipts-export.xlsx`.
  const period = filters.from.slice(0, 7)
  const { name, data } = await receipts.download('/export', `receipts-${period || 'export'}.xlsx`, {
    query: { ...filters, period },
    // Replaces the client's own error text for this call, so a status of 500 reads "내보내기 실패 500".
    errorText: ({ status }) => `내보내기 실패 ${status}`,
  })
  // Reached only after a successful download. A failure rejects to the caller and nothing is
  // saved.
  saveBlob(name, data)
}

/** `target` is the attachment's index. */
export const fetchReceiptAnnotations = (id: string, target = '0'): Promise<AnnotationShape[]> =>
  annotations.get(routePath`/${id}/${target}`, { read: fieldOf('shapes', listOf(readAnnotation)) })

/**
 * Gives an empty string where no address can be resolved, so callers need not handle `undefined`.
 */
export const receiptMediaUrl = (path: string | undefined): string => resolveServerMediaUrl(path) ?? ''
