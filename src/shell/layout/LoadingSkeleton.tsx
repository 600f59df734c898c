import { sidebarWidthDefault } from '~/foundation/kit/panels/panel-widths'
import { Skeleton } from '~/foundation/kit/states/Skeleton'

/**
 * The widths double as React keys, so they must not repeat within one mapped list. The first three
 * and the other five are mapped apart, which is why w-28, w-36 and w-24 may occur in both.
 */
const rows = ['w-28', 'w-36', 'w-24', 'w-32', 'w-40', 'w-28', 'w-24', 'w-36']
/**
 * Also used as keys, so these must differ from each other.
 */
const messages = ['w-3/5', 'w-2/5', 'w-1/2']

/** Bars in the shape of the main layout, while its first content is on the way. */
export function LoadingSkeleton() {
  // The sidebar's width is an inline style, which only an important class can override; hence the
  // exclamation mark on its full width for narrow pages, where the sheet is hidden.
  return (
    <div role="status" aria-label="불러오는 중" className="flex h-full flex-col bg-frame">
      <div className="h-9 shrink-0 narrow:hidden" />
      <div className="flex min-h-0 flex-1">
        <div className="flex shrink-0 flex-col gap-4 px-4 py-3 narrow:w-full!" style={{ width: sidebarWidthDefault }}>
          <Skeleton className="h-5 w-24 rounded-6" />
          <Skeleton className="h-8 rounded-8" />
          <div className="flex flex-1 flex-col gap-4.5 overflow-hidden pt-1 narrow:gap-8">
            {rows.slice(0, 3).map((width) => (
              <Skeleton key={width} className={`h-3 rounded-6 ${width}`} />
            ))}
            <Skeleton className="mt-2 h-2.5 w-14 rounded-6" />
            {rows.slice(3).map((width) => (
              <Skeleton key={width} className={`h-3 rounded-6 ${width}`} />
            ))}
          </div>
          <div className="flex items-center gap-2">
            <Skeleton className="size-8 rounded-full" />
            <Skeleton className="h-3 w-20 rounded-6" />
          </div>
        </div>
        <div className="flex min-w-0 flex-1 flex-col gap-5 rounded-tl-12 border-line border-t border-l bg-sheet px-5 py-3.5 narrow:hidden">
          <Skeleton className="h-4 w-44 rounded-6" />
          <Skeleton className="h-6 w-56 rounded-8" />
          {messages.map((width) => (
            <div key={width} className="flex gap-3 pt-2">
              <Skeleton className="size-9 shrink-0 rounded-full" />
              <div className="flex flex-1 flex-col gap-2 pt-1">
                <Skeleton className="h-3 w-32 rounded-6" />
                <Skeleton className={`h-3 rounded-6 ${width}`} />
                <Skeleton className="h-3 w-1/4 rounded-6" />
              </div>
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}
