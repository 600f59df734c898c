/*
 * Draws one entry of the list as a single button, with title and marks on the left and short facts
 * on the right. It keeps no state: the list says whether it is selected and is told of a click.
 * Entries owned by someone else carry a tag that says they were shared.
 */
import { Star } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { hostNameOf } from './entry-facts'

interface VaultEntryRowProps {
  entry: VaultEntry
  isSelected: boolean
  onSelect(): void
}

/**
 * The second line shows the username, else the address, else a dash, so that rows keep the same
 * two-line shape.
 */
export function VaultEntryRow({ entry, isSelected, onSelect }: VaultEntryRowProps) {
  const { title, username, url, favorite, isOwner, rotationIntervalDays, cipherVersion } = entry
  // Parts without a value are falsy and filtered out before drawing, while the version stays, with
  // "?" when unknown. An interval of 90 on a version 3 entry without an address gives "90일" and
  // "v3". Each text is also its React key, so the facts of one entry must differ from each other.
  const facts = [url && hostNameOf(url), rotationIntervalDays && `${rotationIntervalDays}일`, `v${cipherVersion ?? '?'}`]
  return (
    <div className="px-2.5 py-px">
      <button
        type="button"
        aria-current={isSelected || undefined}
        onClick={onSelect}
        className={classes(
          '-outline-offset-2 flex min-h-14 w-full items-center gap-x-4 rounded-6 px-2.5 py-1.5 text-left transition-colors',
          '@max-lg:flex-col @max-lg:items-stretch',
          isSelected ? 'bg-accent-tint' : 'pointed:bg-hover',
        )}
      >
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5">
            <span className={classes('truncate font-medium', isSelected ? 'text-accent-ink' : 'text-ink')}>{title}</span>
            {favorite && <Star size={13} role="img" aria-label="즐겨찾기" className="shrink-0 fill-amber-500 text-amber-500" />}
            {!isOwner && <Tag tone="indigo">공유받음</Tag>}
          </span>
          <span className="block truncate text-muted text-small">{username || url || '—'}</span>
        </span>
        <span className="flex min-w-0 shrink-0 gap-3 text-muted text-small">
          {facts.filter(Boolean).map((fact) => (
            <span key={fact} className="truncate">
              {fact}
            </span>
          ))}
        </span>
      </button>
    </div>
  )
}
