/*
 * Shows how recent messages were routed, in a section that starts folded. The panel owns the open
 * state and the load, and passes the loaded entries down to a list that draws one item per
 * message. An error takes the place of the list, so a failed load never looks like one still under
 * way.
 */
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { formatConfidence, type RoutingLogEntry } from './records'
import { departmentsApi } from './service'

/** What became of the latest messages. Loaded at the first opening, and kept; one that failed is loaded at the next. */
export function RoutingLogPanel() {
  const [isOpen, setIsOpen] = useState(false)
  const [wasOpened, setWasOpened] = useState(false)
  // A null key holds the request back. wasOpened never returns to false, so folding the panel
  // leaves the key as it is and the entries stay at hand.
  const load = useLoad(wasOpened ? 'routing-log' : null, departmentsApi.log)
  const toggle = () => {
    setIsOpen(!isOpen)
    setWasOpened(true)
    // isOpen still has its value from before the click, so !isOpen means the panel is being opened
    // now. The first opening has no earlier error and leaves the request to the changed key.
    if (!isOpen && load.error !== undefined) void load.reload()
  }
  return (
    <SettingsSection title="최근 라우팅 로그">
      <div>
        <Button variant="plain" size="small" className="-ml-2.5" aria-expanded={isOpen} onClick={toggle}>
          {isOpen ? '접기' : '최근 처리 내역 보기'}
        </Button>
        {isOpen && <LoadFailure load={load} />}
        {isOpen && load.error === undefined && <Entries entries={load.data} />}
      </div>
    </SettingsSection>
  )
}

function Entries({ entries }: { entries: RoutingLogEntry[] | undefined }) {
  // Undefined means that nothing has arrived yet and shows the spinner; an empty list is an answer
  // and gets its own note below.
  if (!entries) {
    return (
      <SettingsNote>
        <Spinner />
        불러오는 중…
      </SettingsNote>
    )
  }
  if (entries.length === 0) return <SettingsNote muted>처리된 메시지가 없습니다.</SettingsNote>
  return (
    <ul className="divide-y divide-line">
      {entries.map((entry) => (
        <Entry key={entry._id} entry={entry} />
      ))}
    </ul>
  )
}

/**
 * Any status other than the two named here turns amber, so a value this screen does not know still
 * gets a tag.
 */
function toneOf(status: string): TagTone {
  if (status === 'analyzed') return 'emerald'
  return status === 'skipped' ? 'slate' : 'amber'
}

function Entry({ entry }: { entry: RoutingLogEntry }) {
  const { status, skip_reason, method, channel_slug, shadow, notified_count, text_excerpt, matches } = entry
  // A match on "it" with confidence 0.87 becomes "it(87%)". A skip reason joins the status in the
  // tag in a similar way: "skipped" with reason "bot" shows as "skipped:bot".
  const matched = matches.map(({ department_slug, confidence }) => `${department_slug}(${formatConfidence(confidence)})`)
  return (
    <li className="space-y-0.5 py-2 text-small">
      <p className="flex flex-wrap items-center gap-x-2 text-soft">
        <Tag tone={toneOf(status)}>{skip_reason ? `${status}:${skip_reason}` : status}</Tag>
        <span className="text-muted">{method}</span>
        {channel_slug && <span>#{channel_slug}</span>}
        {shadow ? <span className="text-sky-700">대상 {notified_count}명 (관찰)</span> : <span>알림 {notified_count}명</span>}
      </p>
      <p className="truncate text-body" {...tooltip(text_excerpt)}>
        {text_excerpt}
      </p>
      {matched.length > 0 && <p className="text-muted">→ {matched.join(', ')}</p>}
    </li>
  )
}
