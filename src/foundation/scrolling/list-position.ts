import { countAbove, distanceToBottom, glideUp, rowAt, viewOf } from '~/foundation/scrolling/list-geometry'

/** So close to the end the reader counts as standing at it. */
const atBottomPx = 80
/** Messages that follow each other faster than this arrive at once; gliding would only make them late. */
const burstMs = 300
/** Without a scroll event for so long, neither finger nor momentum moves the list any more. */
const restMs = 150

/**
 * Browsers that hold on to what is in view do it also while a wheel or finger is still moving it. None does at the very top,
 * nor after a leap into a gap, where it found no row to hold.
 */
const hasScrollAnchoring = globalThis.CSS?.supports?.('overflow-anchor', 'auto') ?? false

export const isAtBottom = (box: HTMLElement): boolean => distanceToBottom(box) < atBottomPx

function anchorFrom(rows: HTMLElement, index: number): HTMLElement | undefined {
  const row = rowAt(rows, index)
  return row?.hasAttribute('data-no-anchor') ? anchorFrom(rows, index + 1) : row
}

/** Keeps the view steady while rows come and go: at the newest message, or else at the row the reader has in view. */
export function createListPosition() {
  let following = true
  /** The last row while following, else the highest in view, and where it stood among the rows. */
  let anchor: { row: HTMLElement; top: number } | null = null
  /** The reader has begun to scroll away from the end, and only a new row may bring the view back there. */
  let isLeaving = false
  let notedTop = 0
  let notedWidth = 0
  let notedHeight = 0
  /** What was read at which width, for a phone that is turned and turned back, until the reader goes on. */
  let turnedFrom: { row: HTMLElement; topInView: number; width: number } | null = null
  let grownAt = 0
  let rest: ReturnType<typeof setTimeout> | undefined

  function holdAnchor(box: HTMLElement): void {
    if (!anchor?.row.isConnected) return
    const moved = anchor.row.offsetTop - anchor.top
    anchor.top += moved
    const wasHeld = hasScrollAnchoring && box.scrollTop > 0 && box.scrollTop !== notedTop
    // At another width, as when a phone is turned, browsers may hold on to some other row.
    if (box.clientWidth !== notedWidth) box.scrollTop = notedTop + moved
    else if (moved && !wasHeld) box.scrollTop += moved
    notedTop = box.scrollTop
  }

  /** At another width texts wrap anew, and the place found there leads back only roughly. Answers whether this was the way back. */
  function returnFromTurn(box: HTMLElement): boolean {
    if (box.clientWidth === notedWidth) return false
    if (anchor && (!following || isLeaving)) {
      turnedFrom ??= { row: anchor.row, topInView: anchor.top - notedTop, width: notedWidth }
    }
    if (turnedFrom?.width !== box.clientWidth || !turnedFrom.row.isConnected) return false
    box.scrollTop = turnedFrom.row.offsetTop - turnedFrom.topInView
    notedTop = box.scrollTop
    isLeaving = true
    return true
  }

  /** Somebody has gone elsewhere, and not the list by itself. */
  function forgetTurn(box: HTMLElement): void {
    if (box.clientWidth === notedWidth && box.scrollTop !== notedTop) turnedFrom = null
  }

  return {
    /** The newest message is in view, and what arrives will be. */
    isFollowing: () => following,
    /** To be called on a scroll event, before `note`. Until the reader stops, `data-scrolling` tells the rows that they only pass. */
    onScroll(box: HTMLElement, rows: HTMLElement): void {
      // It was the window that moved the list, as when a phone is turned.
      const isResized = box.clientWidth !== notedWidth || box.clientHeight !== notedHeight
      // A row has grown since the end was in view, and that is told only after this event.
      const isLeftBehind = following && box.scrollTop >= notedTop && !isAtBottom(box)
      if (isResized || isLeftBehind) this.restore(box, rows)
      forgetTurn(box)
      if (following) return
      // A row may have changed its height since the last frame, and that is told only after this event.
      holdAnchor(box)
      rows.toggleAttribute('data-scrolling', true)
      clearTimeout(rest)
      rest = setTimeout(() => rows.removeAttribute('data-scrolling'), restMs)
    },
    /** Takes the view as it is now. `isEnd` tells that no newer messages exist below the list. Answers the index of the lowest row in view. */
    note(box: HTMLElement, rows: HTMLElement, isEnd: boolean): number {
      forgetTurn(box)
      following = isEnd && isAtBottom(box)
      isLeaving = distanceToBottom(box) >= 1 && (isLeaving || box.scrollTop < notedTop)
      notedTop = box.scrollTop
      notedWidth = box.clientWidth
      notedHeight = box.clientHeight
      const view = viewOf(box, rows)
      const last = rows.children.length - 1
      const row = following ? rowAt(rows, last) : anchorFrom(rows, Math.max(0, countAbove(rows, view.top) - 1))
      anchor = row ? { row, top: row.offsetTop } : null
      return following ? last : countAbove(rows, view.bottom) - 1
    },
    /** Brings the noted view back after rows have come, gone or changed their height, before that is painted. */
    restore(box: HTMLElement, rows: HTMLElement): void {
      if (returnFromTurn(box)) return
      if (!following || (isLeaving && anchor?.row === rows.lastElementChild)) holdAnchor(box)
      else if (distanceToBottom(box) >= 1) box.scrollTop = box.scrollHeight
    },
    /** Lets what has arrived since the view was noted glide in. */
    showArrivals(rows: HTMLElement): void {
      if (!following || !anchor || anchor.row === rows.lastElementChild) return
      turnedFrom = null
      const { row } = anchor
      const now = performance.now()
      if (row.isConnected && now - grownAt > burstMs) glideUp(rows, rows.offsetHeight - row.offsetTop - row.offsetHeight)
      grownAt = now
    },
    /** Goes to the end, of a long way gliding only the last part. */
    follow(box: HTMLElement, rows: HTMLElement): void {
      const distance = distanceToBottom(box)
      following = true
      box.scrollTop = box.scrollHeight
      glideUp(rows, Math.min(distance, box.clientHeight / 4))
    },
  }
}
