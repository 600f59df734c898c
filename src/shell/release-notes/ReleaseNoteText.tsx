/*
 * Renders one release record, with the highlights as a marked list of their own and the change
 * lines handed on unparsed to `ReleaseChangeList`. Either part disappears when it has nothing to
 * show.
 */
import { Sparkles } from 'lucide-react'
import { ReleaseChangeList } from './ReleaseChangeList'
import type { ReleaseNote } from './release-notes'

/** What a release brought: its highlights, then its changes. */
export function ReleaseNoteText({ note }: { note: ReleaseNote }) {
  // Each highlight is its own key, so no two in a release may be equal.
  return (
    <div className="flex flex-col gap-2">
      {note.highlights.length > 0 && (
        <ul className="flex flex-col gap-1">
          {note.highlights.map((highlight) => (
            <li key={highlight} className="flex gap-2 font-medium text-ink">
              <Sparkles size={14} aria-hidden="true" className="mt-0.75 text-accent" />
              <span className="min-w-0">{highlight}</span>
            </li>
          ))}
        </ul>
      )}
      <ReleaseChangeList changes={note.changes} className="text-small text-soft" />
    </div>
  )
}
