/*
 * Shows the archived mails of one query, with a button that fetches the next page as long as there
 * is one. `useLoad` holds the first page, and each further page is joined to the same data, so the
 * list is drawn from one place. Before any rows come the other states: an error, the first load,
 * or a message that suits an empty result. Opening a mail is left to the parent, which also says
 * which row is being opened.
 */
import { Archive, Paperclip } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { LongList } from '~/foundation/kit/lists/LongList'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { errorMessage } from '~/platform/bridge/errors'
import type { MailArchiveRow } from '~/platform/bridge/tool-records/mail-archive'
import { mailSubjectLabel } from '../formats'
import { DeletedOnServerBadge } from './DeletedOnServerBadge'
import { formatArchiveDate } from './formats'
import { type ArchiveQuery, listArchive } from './service'

/**
 * What a row needs from the parent, passed through `ArchiveSearch` untouched.
 */
export interface RowActions {
  /** The mail that is being fetched. */
  openingId: string | null
  /**
   * Called with the `id` of the row, the same value that `openingId` is compared with.
   */
  onOpen(id: string): void
}

const errorText = (failure: unknown) => errorMessage(failure, '보관함을 불러오지 못했습니다')

/** The mails of one query, page by page. Give it a `key` for each query, so that no late page joins another's. */
export function ArchiveList({ query, openingId, onOpen }: RowActions & { query: ArchiveQuery }) {
  const list = useLoad(query, (asked) => listArchive(asked), { errorText })
  // Also empty before the first answer. That is why `list.data` is checked before the length
  // below, or a list still loading would be called empty.
  const rows = list.data?.rows ?? []
  const more = useAction(
    async () => {
      // The date of the last row held is where the next page starts.
      const next = await listArchive(query, rows.at(-1)?.date)
      // Rows are joined, while the rest comes from the newer page. With 30 rows held and 10 more
      // fetched there are 40, and `isLast` of the second page decides whether the button stays.
      list.setData({ ...next, rows: [...rows, ...next.rows] })
    },
    { errorText, inline: true },
  )

  if (list.error) return <ErrorState title={list.error} onRetry={() => void list.reload()} />
  // A failed further page takes the place of the list, but the rows are still held. Trying again
  // asks from the same last date, and success brings back the old rows with the new ones.
  if (more.error) return <ErrorState title={more.error} onRetry={() => void more.run()} />
  if (!list.data) return <Loading />
  if (rows.length === 0) return <NoMails query={query} />

  const footer = !list.data.isLast && (
    <div className="flex justify-center p-3">
      <Button busy={more.isBusy} onClick={() => void more.run()}>
        {more.isBusy ? '불러오는 중…' : '더 보기'}
      </Button>
    </div>
  )
  return (
    <LongList label="보관된 메일" items={rows} itemKey={({ id }) => id} footer={footer}>
      {(row) => <Row row={row} isOpening={row.id === openingId} onOpen={() => onOpen(row.id)} />}
    </LongList>
  )
}

/**
 * A searched text counts before the state, so a search among deleted mails names the text that was
 * not found. Spaces alone are no search.
 */
function NoMails({ query: { text, state } }: { query: ArchiveQuery }) {
  const icon = <Archive size={20} />
  if (text.trim()) return <EmptyState icon={icon} title={`'${text}'와 일치하는 메일이 없습니다`} />
  if (state === 'deleted') return <EmptyState icon={icon} title="메일 서버에서 삭제된 메일이 아직 없습니다" />
  // Only the unfiltered list gets the hint. Under 'live' there is the title alone.
  const hint = state === 'all' && '메일을 주고받으면 원본이 자동으로 보관됩니다.'
  return <EmptyState icon={icon} title="아직 보관된 메일이 없습니다" description={hint} />
}

/**
 * The whole row is one button. While its mail is fetched it shows a spinner and stays clickable,
 * and `aria-busy` is left out rather than set to false otherwise. The sender falls back from name
 * to address to a dash.
 */
function Row({ row, isOpening, onOpen }: { row: MailArchiveRow; isOpening: boolean; onOpen(): void }) {
  return (
    <button
      type="button"
      aria-busy={isOpening || undefined}
      className="flex h-14 w-full flex-col justify-center border-well border-b px-5 text-left -outline-offset-2 transition-colors hover:bg-hover active:bg-press narrow:px-4"
      onClick={onOpen}
    >
      <span className="flex w-full items-center gap-1.5">
        <span className="truncate font-medium text-ink narrow:text-[15px]">{mailSubjectLabel(row)}</span>
        {row.has_attach && <Paperclip size={14} role="img" aria-label="첨부 있음" className="shrink-0 text-faint" />}
        {row.origin_deleted && <DeletedOnServerBadge />}
        {isOpening && <Spinner />}
      </span>
      <span className="flex w-full gap-3 text-muted text-small">
        <span className="flex-1 truncate">{row.from?.name || row.from?.addr || '-'}</span>
        <span className="shrink-0">{formatArchiveDate(row.date)}</span>
      </span>
    </button>
  )
}
