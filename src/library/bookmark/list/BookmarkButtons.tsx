/*
 * Draws the row of actions on a bookmark card and hands the whole record to the handler of the
 * pressed button. The tab decides the set: opening is offered in both, subscribing only under
 * 'shared', and pinning, sharing, editing, withdrawing and deleting only under 'mine'. Within a
 * tab the record's own fields decide the rest, such as which pin icon is drawn. Withdrawing and
 * deleting run from a confirmation's onConfirm, the others straight from the click. No state is
 * kept here, so a button changes only when a changed record is passed in.
 */
import { BookmarkPlus, ExternalLink, Pencil, Pin, PinOff, Share2, Trash2, Unlink } from 'lucide-react'
import { IconButton, type IconButtonProps } from '~/foundation/kit/buttons/IconButton'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { type BookmarkRecord, type BookmarkScope, isShared } from '../store/records'

/** Each reports its own failure. */
export type BookmarkHandlers = Record<
  'open' | 'edit' | 'remove' | 'togglePin' | 'share' | 'withdraw' | 'subscribe',
  (bookmark: BookmarkRecord) => unknown
>

interface BookmarkButtonsProps {
  bookmark: BookmarkRecord
  tab: BookmarkScope
  handlers: BookmarkHandlers
  /** Also without the pointer. */
  isShown: boolean
}

export function BookmarkButtons({ bookmark, tab, handlers, isShown }: BookmarkButtonsProps) {
  // Anything but 1 counts as not subscribed. Under 'mine', a shared record without a subscription
  // therefore gets neither the share button nor the withdraw button.
  const isSubscribed = bookmark.am_i_subscribed === 1
  return (
    <RowControls className={isShown ? 'pointer-events-auto! opacity-100!' : undefined}>
      <BookmarkIconButton label="새 탭에서 열기" onClick={() => handlers.open(bookmark)}>
        <ExternalLink />
      </BookmarkIconButton>
      {tab === 'shared' && !isSubscribed && (
        <BookmarkIconButton label="내 북마크로 가져오기" className="text-emerald-700!" onClick={() => handlers.subscribe(bookmark)}>
          <BookmarkPlus />
        </BookmarkIconButton>
      )}
      {tab === 'mine' && (
        <>
          <BookmarkIconButton label={bookmark.pinned ? '고정 해제' : '고정'} onClick={() => handlers.togglePin(bookmark)}>
            {bookmark.pinned ? <PinOff /> : <Pin />}
          </BookmarkIconButton>
          {!isShared(bookmark) && (
            <BookmarkIconButton label="공유 인벤토리에 등록" onClick={() => handlers.share(bookmark)}>
              <Share2 />
            </BookmarkIconButton>
          )}
          <BookmarkIconButton label="편집" onClick={() => handlers.edit(bookmark)}>
            <Pencil />
          </BookmarkIconButton>
          {isShared(bookmark) && isSubscribed && (
            <ConfirmPopover
              title="공유 해제"
              description={`"${bookmark.title}" 의 공유 정보를 server 에서 제거. 로컬은 유지.`}
              confirmLabel="공유 해제"
              variant="danger"
              placement="bottom-end"
              onConfirm={() => handlers.withdraw(bookmark)}
            >
              <BookmarkIconButton label="공유 해제">
                <Unlink />
              </BookmarkIconButton>
            </ConfirmPopover>
          )}
          <ConfirmPopover
            title="북마크 삭제"
            description={`"${bookmark.title}" 을(를) 삭제합니다.${isShared(bookmark) ? ' 공유를 해제하지 않으면 다음에 열 때 다시 나타납니다.' : ''}`}
            confirmLabel="삭제"
            variant="danger"
            placement="bottom-end"
            onConfirm={() => handlers.remove(bookmark)}
          >
            <BookmarkIconButton label="삭제">
              <Trash2 />
            </BookmarkIconButton>
          </ConfirmPopover>
        </>
      )}
    </RowControls>
  )
}

/** Its click does not open the card. */
function BookmarkIconButton({ onClick, ...button }: IconButtonProps) {
  // size and onClick stand after the spread, so a size from the caller cannot replace the small
  // one. onClick is taken out of the props so that the wrapper below can call it.
  return (
    <IconButton
      {...button}
      size="small"
      onClick={(event) => {
        // Keeps the click from bubbling to the card's article, whose handler would open the
        // bookmark as well. This happens even when no onClick is given, as with the two buttons
        // placed inside ConfirmPopover.
        event.stopPropagation()
        onClick?.(event)
      }}
    />
  )
}
