/*
 * Lays out the change lines of one release as lists with optional titles. The raw strings go
 * through `groupChangeLines`, which forms the sections and splits the tag from each text; what is
 * left here is the markup and the colour of the tag.
 */
import { classes } from '~/foundation/kit/classes'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { type ChangeTag, changeTagLabels, groupChangeLines } from './change-lines'

/**
 * As a full record over `ChangeTag`, this stops compiling when a tag is added without a colour.
 */
const tagTones: Record<ChangeTag, TagTone> = { new: 'emerald', improved: 'sky', fixed: 'amber' }

interface ReleaseChangeListProps {
  changes: readonly string[]
  /** Size and colour of the text. */
  className?: string
}

/** The change lines of a release, under their titles. */
export function ReleaseChangeList({ changes, className }: ReleaseChangeListProps) {
  const sections = groupChangeLines(changes)
  // Blank lines form no section, so a release with nothing else leaves no empty box behind.
  if (sections.length === 0) return null
  // Sections are keyed by place because a title may be missing or repeated; items are keyed by
  // text, which must therefore differ within a section.
  return (
    <div className={classes('flex flex-col gap-3', className)}>
      {sections.map(({ title, items }, place) => (
        <section key={place}>
          {title && <h4 className="mb-1 font-semibold text-ink">{title}</h4>}
          <ul className="flex flex-col gap-1">
            {items.map(({ text, tag }) => (
              <li key={text} className="flex gap-1.5">
                <span aria-hidden="true" className="select-none text-muted">
                  ·
                </span>
                {tag && (
                  <span>
                    <Tag tone={tagTones[tag]}>{changeTagLabels[tag]}</Tag>
                  </span>
                )}
                <span className="min-w-0">{text}</span>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}
