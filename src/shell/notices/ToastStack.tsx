/*
 * Chooses between a deck, a plain card and a spread list for the notices it is given. The only
 * state is how far the user has spread them: not at all, the newest few, or all. Opening the deck
 * leads to the newest few, and the button below the list to the rest; folding, closing all or
 * running down to one notice leads back.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import type { NotificationBanner } from '~/platform/notices/notice-list'
import { toastStackLimits } from './stack-limits'
import { ToastCard } from './ToastCard'
import { ToastDeck } from './ToastDeck'

interface ToastStackProps {
  /** Newest first. */
  notices: NotificationBanner[]
  onChoose(notice: NotificationBanner): void
  onClose(notice: NotificationBanner): void
  onCloseAll(): void
}

/** Several notices lie on a deck until the user spreads them out; a single one shows as it is. To stand in a flex column. */
export function ToastStack({ notices, onChoose, onClose, onCloseAll }: ToastStackProps) {
  const [spread, setSpread] = useState<'newest' | 'all' | null>(null)
  // Setting state during render makes React render again at once, and the null then ends it.
  // Without this, a list that shrank to one card would still count as spread, and the next notice
  // would open it instead of forming a deck. It has to stand before the return for an empty list,
  // so that this case is reset too.
  if (spread && notices.length < 2) setSpread(null)

  if (!notices.length) return null
  const closeAll = () => {
    setSpread(null)
    onCloseAll()
  }
  if (notices.length > 1 && !spread) return <ToastDeck notices={notices} onOpen={() => setSpread('newest')} onCloseAll={closeAll} />

  // The notices come newest first, so the cut keeps the newest ones. With seven notices and a
  // limit of five, two remain for the button.
  const listed = spread === 'all' ? notices : notices.slice(0, toastStackLimits.listed)
  const hidden = notices.length - listed.length
  return (
    <>
      {notices.length > 1 && (
        <div className="mb-2 flex shrink-0 items-center gap-1.5">
          <span className="mr-auto flex h-7 items-center gap-1.5 rounded-full bg-sheet px-2.5 font-semibold text-ink text-small shadow-2">
            알림
            <CountPill count={notices.length} />
          </span>
          <Button size="small" className="border-transparent! shadow-2" onClick={() => setSpread(null)}>
            접기
          </Button>
          <Button size="small" className="border-transparent! shadow-2" onClick={closeAll}>
            모두 닫기
          </Button>
        </div>
      )}
      {/* Reaches into the margins, or it would cut the shadows of its cards. */}
      <div
        className="scrollbar-none -mx-6.5 min-h-0 -mt-2 -mb-6.5 flex flex-col gap-2 overflow-y-auto px-6.5 pt-2 pb-6.5 narrow:-mx-2.5 narrow:px-2.5"
        style={{ maxHeight: toastStackLimits.listHeight }}
      >
        {listed.map((notice) => (
          <ToastCard key={notice.ids[0]} notice={notice} onChoose={() => onChoose(notice)} onClose={() => onClose(notice)} />
        ))}
        {hidden > 0 && (
          <Button size="small" className="self-center rounded-full! border-transparent! shadow-2" onClick={() => setSpread('all')}>
            +{hidden}개 더
          </Button>
        )}
      </div>
    </>
  )
}
