/*
 * Draws grey placeholders in the layout of the screen to come, either the rest-day screen or the
 * columns of member cards. It uses the same BoardColumn and CardColumns as the loaded board, so a
 * change to those shapes both.
 */
import { Skeleton } from '~/foundation/kit/states/Skeleton'
import { BoardColumn, CardColumns } from './BoardColumn'

/**
 * Uneven line counts give cards of different heights, as real ones have. The counts repeat, so
 * `place` serves as the key.
 */
const cards = [3, 2, 4, 3, 2, 3, 4, 2, 3, 2, 3, 3].map((lines, place) => ({ lines, place }))

/** Stands for a day that is loading; with `rest`, for the rest-day screen. */
export function StatusBoardSkeleton({ rest }: { rest: boolean }) {
  return (
    <div role="status" aria-label="불러오는 중" className="h-full">
      {rest ? (
        <div className="flex h-full flex-col items-center gap-5 bg-sunken px-6 pt-14">
          <Skeleton className="h-4 w-32 rounded-4" />
          <Skeleton className="h-14 w-40 rounded-8" />
          <Skeleton className="h-8 w-72 max-w-full rounded-8" />
          <Skeleton className="h-4 w-96 max-w-full rounded-4" />
          <Skeleton className="h-8 w-28 rounded-8" />
        </div>
      ) : (
        <BoardColumn>
          <Skeleton className="h-21 rounded-8" />
          <Skeleton className="mt-5 h-5 w-56 rounded-4" />
          <CardColumns>
            {cards.map(({ lines, place }) => (
              <MemberCardSkeleton key={place} lines={lines} />
            ))}
          </CardColumns>
        </BoardColumn>
      )}
    </div>
  )
}

/**
 * Draws a round avatar, two short lines beside it, then `lines` bars of text, the last cut to two
 * thirds like the end of a paragraph.
 */
function MemberCardSkeleton({ lines }: { lines: number }) {
  return (
    <div className="space-y-2.5 rounded-8 border border-line p-3">
      <div className="flex items-center gap-2">
        <Skeleton className="size-9 rounded-full" />
        <div className="space-y-1.5">
          <Skeleton className="h-3 w-24 rounded-4" />
          <Skeleton className="h-2.5 w-14 rounded-4" />
        </div>
      </div>
      {[...Array(lines).keys()].map((line) => (
        <Skeleton key={line} className="h-3 rounded-4 last:w-2/3" />
      ))}
    </div>
  )
}
