/*
 * Lists deleted entries and lets their owner restore them. A restore tells the parent and then
 * loads the trash again, and its row stays busy until that is done. Errors of a restore appear
 * above the list, while those of the load are left to Loaded.
 */
import { Trash2 } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateNumeric } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { LongList } from '~/foundation/kit/lists/LongList'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { listTrash, restoreEntry } from '../../service'

/** The vault service purges an entry after as many days. */
const trashPurgeDays = 30

/**
 * onChanged is called after each successful restore, so that the parent can refresh what it shows
 * of the other entries.
 */
export function VaultTrash({ onChanged }: { onChanged(): void }) {
  const trash = useLoad('vault-trash', listTrash, { errorText: vaultFailureText })
  // Keyed by entry id, so that busyKeys names the rows at work and only their buttons show it;
  // several entries can be told apart while they are being restored.
  const restore = useAction(
    async (id: string) => {
      // Must succeed before anything else happens: a rejected restore neither informs the parent
      // nor reloads, and the entry stays in the list with the error above.
      await restoreEntry(id)
      onChanged()
      // Until then the entry stands there, and could be restored twice.
      await trash.reload()
    },
    { inline: true, errorText: vaultFailureText, keyOf: (id) => id },
  )
  return (
    <>
      <header className="px-5 pt-3 pb-2">
        <h2 className="font-semibold text-ink text-reading">휴지통</h2>
        <p className="text-muted text-small">삭제 후 {trashPurgeDays}일이 지나면 자동으로 영구 삭제됩니다.</p>
      </header>
      {restore.error && (
        <div className="px-5 pb-2">
          <ErrorStrip text={restore.error} />
        </div>
      )}
      <div className="flex min-h-0 flex-1 flex-col">
        <Loaded load={trash}>
          {(entries) =>
            entries.length > 0 ? (
              <LongList label="휴지통" items={entries} itemKey={({ _id }) => _id} focusable={false}>
                {(entry) => (
                  <RowBoundary record={entry}>
                    <TrashRow entry={entry} isBusy={restore.busyKeys.includes(entry._id)} onRestore={() => void restore.run(entry._id)} />
                  </RowBoundary>
                )}
              </LongList>
            ) : (
              <EmptyState icon={<Trash2 size={20} />} title="휴지통이 비어 있습니다." />
            )
          }
        </Loaded>
      </div>
    </>
  )
}

/**
 * The button is shown to the owner alone; others see the entry without a way to restore it. The
 * line with the date is left out when deletedAt is missing. Because all buttons read the same, the
 * title is put into the accessible name.
 */
function TrashRow({ entry, isBusy, onRestore }: { entry: VaultEntry; isBusy: boolean; onRestore(): void }) {
  return (
    <div className="flex min-h-14 items-center gap-3 px-5">
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink">{entry.title}</p>
        {entry.deletedAt && <p className="text-muted text-small">삭제됨 {formatDateNumeric(new Date(entry.deletedAt))}</p>}
      </div>
      {entry.isOwner && (
        <Button size="small" busy={isBusy} aria-label={`${entry.title} 복원`} onClick={onRestore}>
          복원
        </Button>
      )}
    </div>
  )
}
