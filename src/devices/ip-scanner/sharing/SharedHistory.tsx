import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateTimeLong } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { shortUserTag } from '~/foundation/people/user-tag'
import { listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import type { SharedEntryRevision } from '~/platform/bridge/namespaces/plugins'
import { sharedNoteOf } from './shared-devices'

const readRevision = recordOf({ actor: '', action: '', at: textOf, prev_value: sharedNoteOf, value: sharedNoteOf })
type Revision = Read<typeof readRevision>

const deeds: Record<string, [label: string, tone: TagTone]> = { create: ['등록', 'emerald'], delete: ['해제', 'rose'] }

/** Who changed the shared device, read when somebody asks for it. */
export function SharedHistory({ fetch }: { fetch(): Promise<SharedEntryRevision[]> }) {
  const [isOpen, setIsOpen] = useState(false)
  const [wasOpened, setWasOpened] = useState(false)
  const history = useLoad(wasOpened ? 'history' : null, async () => listOf(readRevision)(await fetch()))
  const toggle = () => {
    setIsOpen(!isOpen)
    setWasOpened(true)
  }
  return (
    <section aria-label="변경 이력" className="mt-3">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={toggle}
        className="flex w-full items-center gap-1 rounded-6 py-1 font-medium text-small text-soft hover:text-ink"
      >
        <ChevronRight size={14} className={classes('transition-transform', isOpen && 'rotate-90')} />
        변경 이력 {history.data && `(${history.data.length})`}
      </button>
      {isOpen && (
        <div className="max-h-50 overflow-y-auto pl-5">
          {history.isLoading && <p className="py-1 text-muted text-small">로딩…</p>}
          <LoadFailure load={history} />
          {history.data?.length === 0 && <p className="py-1 text-muted text-small">이력 없음</p>}
          <ul>
            {history.data?.map((revision) => (
              <RowBoundary key={revision.at} as="li" record={revision}>
                <RevisionRow revision={revision} />
              </RowBoundary>
            ))}
          </ul>
        </div>
      )}
    </section>
  )
}

function RevisionRow({ revision: { actor, action, at, prev_value: before, value: after } }: { revision: Revision }) {
  const [label, tone] = deeds[action] ?? ['수정', 'indigo']
  const isChanged = before !== after
  return (
    <li className="py-1.5">
      <p className="flex items-center gap-2 text-small">
        <span className="font-medium text-ink">{shortUserTag(actor)}</span>
        <Tag tone={tone}>{label}</Tag>
        <span className="ml-auto text-muted">{formatDateTimeLong(Date.parse(at))}</span>
      </p>
      {isChanged && before && <del className="block whitespace-pre-wrap text-muted text-small">- {before}</del>}
      {isChanged && after && <ins className="block whitespace-pre-wrap text-small text-soft no-underline">+ {after}</ins>}
    </li>
  )
}
