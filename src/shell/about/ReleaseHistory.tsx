/*
 * Renders the release notes as a list that grows as the user scrolls. The hook gives the notes to
 * show, a ref setter and a flag; the closing paragraph carries that ref and stays in the list for
 * as long as the flag says that notes remain.
 */
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useIncrementalReveal } from '~/shell/release-notes/incremental-reveal'
import { ReleaseNoteText } from '~/shell/release-notes/ReleaseNoteText'
import { releaseNotes } from '~/shell/release-notes/release-notes'

const pageSize = 10

/** Every release and what it brought, the current one first. */
export function ReleaseHistory() {
  // The accent and the badge go by position zero, not by a comparison of versions, so releaseNotes
  // must have its newest entry first.
  const { visible, setSentinel, hasMore } = useIncrementalReveal(releaseNotes, pageSize)
  return (
    <section className="flex flex-col gap-4">
      <h3 className="-mb-2 font-semibold text-ink">변경사항</h3>
      {visible.map((note, place) => (
        <article key={note.version}>
          <h4 className="mb-2 flex items-baseline gap-2">
            <strong className={classes('font-bold', place === 0 ? 'text-accent-ink' : 'text-ink')}>v{note.version}</strong>
            <time className="font-mono text-muted text-small">{note.date}</time>
            {place === 0 && <Tag tone="indigo">현재</Tag>}
          </h4>
          <ReleaseNoteText note={note} />
        </article>
      ))}
      {hasMore && (
        <p ref={setSentinel} className="text-center text-muted text-small">
          스크롤하면 이전 버전이 더 표시됩니다 · 총 {releaseNotes.length}개 버전
        </p>
      )}
    </section>
  )
}
