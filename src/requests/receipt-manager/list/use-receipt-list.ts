/*
 * Loads the receipts that match the filters together with their totals, and reports a failure both
 * to the log and to the user.
 */
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { ReceiptFilters } from '../records'
import { getReceiptStats, listReceipts } from '../service'

/**
 * Limits the items only; the totals are asked for without it.
 */
const mostListed = 100

async function loadList(filters: ReceiptFilters) {
  // `Promise.all` fails as soon as either request does, so items never arrive without their
  // totals.
  const [items, { sum }] = await Promise.all([listReceipts(filters, mostListed), getReceiptStats(filters)])
  return { items, sum }
}

/** The receipts and their totals, which change together or not at all. */
export function useReceiptList(filters: ReceiptFilters, { log, notify }: PluginContext) {
  return useLoad(filters, loadList, {
    keepPrevious: true,
    onFailure(failure) {
      log.error('영수증 목록 로드 실패', errorMessage(failure))
      notify(`목록 로드 실패: ${errorMessage(failure)}`, 'error')
    },
  })
}

export type ReceiptListLoad = ReturnType<typeof useReceiptList>
