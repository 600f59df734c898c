/*
 * Shows an item's dependencies in both directions and reports a click on a row through onJump.
 * Only the ids an item waits for are stored with it; those that wait for it are found by searching
 * all items for its id. Both lists share one row, but only the first can flag an item as a
 * possible hindrance.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { VisionItem } from '../data/records'
import { statusLabels } from '../data/vocabulary'
import { ItemIdChip } from '../items/ItemIdChip'

interface VisionDependenciesProps {
  item: VisionItem
  /** Of every project. */
  allItems: readonly VisionItem[]
  onJump(itemId: string): void
}

/** What the item waits for, and what waits for it. Ids that name no item are left out. */
export function VisionDependencies({ item, allItems, onJump }: VisionDependenciesProps) {
  // The set drops repeated ids, which would also repeat a row's key, and the empty array drops an
  // id without an item. With done, gone, cancelled, done and no item called gone, two rows remain,
  // in the stored order.
  const dependsOn = [...new Set(item.dependencies)].flatMap((id) => allItems.find((other) => other.id === id) ?? [])
  const dependents = allItems.filter(({ dependencies }) => dependencies.includes(item.id))
  // Counts the items found, not the ids stored, so an item whose ids all lead nowhere also gets
  // this text.
  if (dependsOn.length + dependents.length === 0) return <p className="text-muted">의존성 없음</p>
  return (
    <div className="space-y-3">
      {dependsOn.length > 0 && (
        <Rows title="이 항목이 의존">
          {dependsOn.map((other) => (
            <DependencyRow key={other.id} item={other} blocked={other.status !== 'done'} onJump={onJump} />
          ))}
        </Rows>
      )}
      {dependents.length > 0 && (
        <Rows title={`이 항목에 의존하는 것 (${dependents.length})`}>
          {dependents.map((other) => (
            <DependencyRow key={other.id} item={other} blocked={false} onJump={onJump} />
          ))}
        </Rows>
      )}
    </div>
  )
}

function Rows({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section>
      <h4 className="mb-1 text-muted text-small">{title}</h4>
      {children}
    </section>
  )
}

interface DependencyRowProps {
  item: VisionItem
  /** It isn't done, and may hold up the item that waits for it. */
  blocked: boolean
  onJump(itemId: string): void
}

function DependencyRow({ item, blocked, onJump }: DependencyRowProps) {
  // The colour follows the item's own status, apart from the flag: a cancelled dependency is
  // flagged because it isn't done, yet its status stays muted, while a dependent with the status
  // blocked is red without a flag.
  const stateLook = item.status === 'done' ? 'text-emerald-700' : item.status === 'blocked' ? 'text-rose-700' : 'text-muted'
  return (
    <button
      type="button"
      {...tooltip(blocked ? '아직 완료되지 않음 — 본 항목을 막을 가능성' : undefined)}
      onClick={() => onJump(item.id)}
      className={classes(
        'flex h-8 w-full items-center gap-2 px-2 text-left transition-colors hover:bg-hover',
        blocked ? 'rounded-r-6 border-rose-500 border-l-2' : 'rounded-6',
      )}
    >
      <ItemIdChip item={item} />
      <span className="min-w-0 flex-1 truncate text-body">{item.title}</span>
      <span className={classes('shrink-0 text-small', stateLook)}>
        {statusLabels[item.status]} · {item.progress}%
      </span>
    </button>
  )
}
