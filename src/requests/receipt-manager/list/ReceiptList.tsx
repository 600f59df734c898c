/*
 * Shows the loaded receipts below a header with their count and a reload button. `list` is what
 * `useReceiptList` returns, and `Loaded` passes its items on to the rows or to the empty state.
 * The other props go unchanged to each row.
 */
import { ReceiptText } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ReceiptListRow, type ReceiptRowProps } from './ReceiptListRow'
import type { ReceiptListLoad } from './use-receipt-list'

export function ReceiptList({ list, ...row }: { list: ReceiptListLoad } & Omit<ReceiptRowProps, 'receipt'>) {
  const listed = list.data?.items.length ?? 0
  // Counts all matches, while the items stop at the list's limit of 100. With 250 matches the
  // header reads `100건 표시 / 전체 250건`, with 40 just `40건`. Both counts are 0 until data is there.
  const all = list.data?.sum.count ?? 0
  return (
    <section aria-label="영수증 목록" className="flex min-w-0 flex-1 flex-col">
      <div className="flex h-11 shrink-0 items-center justify-between border-line border-b pr-3 pl-5 @max-2xl:border-t @max-2xl:pl-4">
        <span className="text-muted text-small">{all > listed ? `${listed}건 표시 / 전체 ${all}건` : `${listed}건`}</span>
        <RefreshButton loading={list.isLoading} onClick={list.reload} />
      </div>
      <Loaded load={list}>
        {({ items }) =>
          items.length === 0 ? (
            <EmptyState icon={<ReceiptText size={20} />} title="영수증이 없습니다" description="상단 “영수증 추가”로 등록하세요" />
          ) : (
            <ul className="min-h-0 flex-1 @2xl:overflow-y-auto">
              {items.map((receipt) => (
                <ReceiptListRow key={receipt._id} receipt={receipt} {...row} />
              ))}
            </ul>
          )
        }
      </Loaded>
    </section>
  )
}
