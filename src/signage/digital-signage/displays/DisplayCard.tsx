/*
 * Draws one display as a card: a thumbnail or placeholder with the selection box and online mark,
 * then name, place, tags and three facts, and a button for the settings. It keeps no state of its
 * own. Selection and opening go back to the caller through callbacks, and the playlist and
 * schedule lists are there to turn the assignment's id into a name. The texts come from the
 * helpers in display-texts, so the card mainly decides what to show when a value is absent.
 */
import { Monitor } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SignageMediaThumb } from '../pieces/SignageMediaThumb'
import type { SignageDisplay } from '../records'
import { assignmentLabel, formatHeartbeatAge, placeOf } from './display-texts'
import type { DisplaysData } from './load-displays'

/**
 * The caller owns the selection: the card reports a toggle and is drawn again with the new
 * isSelected.
 */
interface DisplayCardProps {
  display: SignageDisplay
  /** For the names of what it plays. */
  data: Pick<DisplaysData, 'playlists' | 'schedules'>
  isSelected: boolean
  onToggle(): void
  onOpen(): void
}

/**
 * A display with six tags shows the first four, and nothing on the card tells of the other two.
 * The cut keeps a heavily tagged display from growing its card.
 */
const tagsShown = 4

export function DisplayCard({ display, data, isSelected, onToggle, onOpen }: DisplayCardProps) {
  // The status can be absent, so it is read with ?. from here on; the card then shows a dash for
  // the version and leaves out the screen size.
  const { status, current_asset: shown, online, channel, pinned_version } = display
  // Uses || so that an empty name gets the fallback too. The result also labels the article and
  // the checkbox, which would otherwise have no name to be read out.
  const name = display.name || '(이름 없음)'
  const place = placeOf(display)
  const assigned = assignmentLabel(display.assignment, data.playlists, data.schedules)
  // Passed as a function rather than a finished string, because the text depends on the current
  // time as well as on the heartbeat.
  const age = useTimeText(() => formatHeartbeatAge(status?.last_heartbeat_at))
  return (
    <article
      aria-label={name}
      className={classes(
        'flex h-full flex-col overflow-hidden rounded-8 border',
        isSelected ? 'border-accent ring-1 ring-accent' : 'border-line',
      )}
    >
      <div className="relative">
        {shown ? (
          <SignageMediaThumb {...shown} className="aspect-video w-full" />
        ) : (
          <span className="grid aspect-video w-full place-items-center bg-well text-faint">
            <Monitor size={24} aria-hidden="true" />
          </span>
        )}
        <Checkbox
          aria-label={`${name} 선택`}
          checked={isSelected}
          onChange={onToggle}
          className="absolute top-2 left-2 rounded-4 bg-sheet p-0.5 shadow-1 narrow:min-h-0! narrow:p-2"
        />
        <Tag tone={online ? 'emerald' : 'rose'} className="absolute top-2 right-2">
          {online ? '온라인' : '오프라인'}
        </Tag>
      </div>
      <div className="flex flex-1 flex-col gap-2 px-3 py-2.5">
        <div>
          <h3 {...tooltip(name)} className="truncate font-semibold text-ink">
            {name}
          </h3>
          <p {...tooltip(place)} className="truncate text-muted text-small">
            {place || '위치 미설정'}
          </p>
        </div>
        {display.tags.length > 0 && (
          <p className="flex flex-wrap gap-1">
            {display.tags.slice(0, tagsShown).map((tag) => (
              <Tag key={tag} className="max-w-full truncate">
                #{tag}
              </Tag>
            ))}
          </p>
        )}
        <dl className="space-y-0.5 text-small">
          <Fact label="편성">
            <span {...tooltip(assigned)} className="truncate">
              {assigned}
            </span>
          </Fact>
          <Fact label="상태">
            <span className="truncate">
              {age}
              {status?.screen_w ? ` · ${status.screen_w}×${status.screen_h ?? 0}` : ''}
            </span>
          </Fact>
          <Fact label="버전">
            {status?.app_version ?? '—'}
            {channel === 'canary' && <Tag tone="sky">canary</Tag>}
            {pinned_version && <Tag tone="amber">📌{pinned_version}</Tag>}
          </Fact>
        </dl>
        <Button size="small" className="mt-auto w-full" onClick={onOpen}>
          설정 · 편성
        </Button>
      </div>
    </article>
  )
}

/**
 * One label and value row of the card's dl. The min-w-0 lets the value shrink below the width of
 * its text; without it the truncate on the spans inside would not cut a long name, and the row
 * would overflow the card.
 */
function Fact({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex gap-2">
      <dt className="shrink-0 text-muted">{label}</dt>
      <dd className="flex min-w-0 flex-1 items-center gap-1 text-soft">{children}</dd>
    </div>
  )
}
