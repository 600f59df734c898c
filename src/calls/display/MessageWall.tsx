/*
 * Shows a channel's messages under day headings and keeps the end of the list in view. It scrolls
 * down when the number of messages or the newest id changes, and again when the content changes
 * its size. The start of the current day is followed as a text, so the headings are worked out
 * anew when the day turns. Without messages or a channel a placeholder takes the place of the
 * list.
 */
import { Presentation } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef } from 'react'
import { startOfDay } from '~/foundation/dates/local-days'
import { groupByReceivedDay } from '~/foundation/format/days'
import { useTimeText } from '~/foundation/format/use-time-text'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useAppStore } from '~/foundation/store/app-store'
import { watchResize } from '~/foundation/window/watch-resize'
import { DisplayMessageCard } from './DisplayMessageCard'
import { wallMessages } from './wall'

/** The channel's messages; the newest is always in view. */
export function MessageWall({ slug }: { slug: string | undefined }) {
  const all = useAppStore((state) => state.messages)
  const messages = wallMessages(all, slug)
  // A wall hangs for days, also without a new message.
  const today = useTimeText(() => startOfDay(Date.now()).toISOString())
  const wallRef = useRef<HTMLDivElement>(null)
  // Watched in place of the wall, whose own box keeps its size while the content in it grows.
  const contentRef = useRef<HTMLDivElement>(null)
  const newest = messages.at(-1)?.id
  // The content element comes with the first message, so the resize watch begins when this turns
  // false and isn't set up again for each further message.
  const isEmpty = newest === undefined

  // A full wall keeps its number of messages, so the newest one counts too.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are what the wall follows.
  useLayoutEffect(() => scrollToEnd(wallRef.current), [messages.length, newest])
  // Pictures may get their height later.
  useEffect(
    () => (isEmpty || !contentRef.current ? undefined : watchResize(contentRef.current, () => scrollToEnd(wallRef.current))),
    [isEmpty],
  )

  // Stands below the hooks, since React needs them to run in the same order in each render.
  if (isEmpty || !slug) {
    return (
      <main className="flex min-h-0 grow flex-col items-center justify-center gap-3 rounded-12 mx-12 bg-sheet text-center">
        <Presentation size={72} strokeWidth={1.25} aria-hidden="true" className="text-faint" />
        <p className="font-semibold text-figure text-ink">표시할 메시지가 없습니다</p>
        <p className="text-muted text-title font-normal">이 채널에 자료를 올리면 이 화면에 함께 표시됩니다.</p>
      </main>
    )
  }
  // The day's start is parsed back from its text, so the grouping counts from the same midnight
  // that triggers the render. The labels serve as keys and have to differ between groups.
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard
    <main ref={wallRef} tabIndex={0} className="mx-12 min-h-0 grow overflow-y-auto rounded-12 bg-sheet px-10 py-6 -outline-offset-2">
      <div ref={contentRef}>
        {groupByReceivedDay(messages, Date.parse(today)).map(({ label, items }) => (
          <section key={label} aria-label={label}>
            <SectionDivider label={label} />
            {items.map((message) => (
              <RowBoundary key={message.id} record={message}>
                <DisplayMessageCard message={message} channelSlug={slug} />
              </RowBoundary>
            ))}
          </section>
        ))}
      </div>
    </main>
  )
}

/**
 * The browser limits scrollTop to the furthest offset: content of 3000 pixels in a box of 800 ends
 * up at 2200. The wall is null while the placeholder is shown.
 */
function scrollToEnd(wall: HTMLElement | null): void {
  if (wall) wall.scrollTop = wall.scrollHeight
}

/**
 * The two lines share the width that the label leaves, which keeps it centred.
 */
function SectionDivider({ label }: { label: string }) {
  return (
    <h2 className="flex items-center gap-5 py-4 font-semibold text-muted text-title">
      <span className="h-px flex-1 bg-line" />
      {label}
      <span className="h-px flex-1 bg-line" />
    </h2>
  )
}
