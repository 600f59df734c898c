/*
 * Offers the bulk operations for the selected displays: assigning content, setting the group and
 * adding a tag. All three go through one action, which sends the operation for the whole
 * selection, tells how many displays were changed and then lets the caller refresh. Requests are
 * sent in turn, so that the last choice made is also the last to reach the server.
 */
import { ChevronDown } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Menu } from '~/foundation/kit/popups/Menu'
import type { PluginContext } from '~/foundation/plugins/context'
import { tellsFailure } from '../pieces/notices'
import type { BulkOperation } from '../records'
import { signageApi } from '../service'
import { BulkAssignDialog } from './BulkAssignDialog'
import type { DisplaysData } from './load-displays'

interface BulkBarProps {
  ctx: PluginContext
  data: Pick<DisplaysData, 'playlists' | 'schedules' | 'groups'>
  selected: readonly string[]
  /**
   * Awaited, so the action is not over until the caller has finished its part.
   */
  onDone(): Promise<void>
  onClear(): void
}

/** Changes all selected displays at once, also those that the filter hides. */
export function BulkBar({ ctx, data, selected, onDone, onClear }: BulkBarProps) {
  const [isAssigning, setIsAssigning] = useState(false)
  /** Where the menu of groups hangs. A drop-down field would change all these displays at the first press of an arrow key. */
  const [groupAnchor, setGroupAnchor] = useState<HTMLElement | null>(null)
  const [tag, setTag] = useState('')
  // Of two assignments the later one must reach the server last.
  const [inTurn] = useState(createTurns)
  // The key is made of the operation and the selection: setting group A and then group B on the
  // same displays gives two keys, the same request twice gives one.
  const update = useAction(
    async (label: string, operation: BulkOperation) => {
      // The count comes from the server's answer and need not equal the number selected.
      const { modified } = await inTurn(() => signageApi.bulkUpdateDisplays(selected, operation))
      ctx.notify(`${label} (${modified}대)`, 'success')
      await onDone()
    },
    { keyOf: (_label, operation) => JSON.stringify([operation, selected]), overlapping: true, ...tellsFailure(ctx) },
  )
  // Sends the tag on Enter. The field is emptied before the request, so that the next tag can be
  // typed while this one is under way.
  async function addTag(event: KeyboardEvent) {
    // Blanks around the tag are dropped: ' 로비 ' is sent as '로비', and blanks alone send nothing.
    const added = tag.trim()
    if (!isEnter(event) || !added) return
    setTag('')
    const isAdded = await update.run('태그 추가', { add_tags: [added] })
    // After a failure the tag returns to the field, unless something new has been typed there
    // meanwhile; `typed` is the text of that moment, not of the key press.
    if (!isAdded) setTag((typed) => typed || added)
  }
  // Null as the id takes the displays out of their group.
  const groupEntry = (label: string, set_group_id: string | null) => ({
    label,
    onSelect: () => void update.run('그룹 지정', { set_group_id }),
  })
  return (
    <section
      aria-label="일괄 작업"
      className="mx-5 mb-3 flex shrink-0 flex-wrap items-center gap-2 rounded-8 bg-accent-row px-3 py-1.5 narrow:mx-4"
    >
      <p role="status" className="font-semibold text-accent-ink text-small">
        {selected.length}대 선택됨
      </p>
      <Button onClick={() => setIsAssigning(true)}>편성 배정</Button>
      <span className="flex items-center gap-1.5 text-small text-soft">
        그룹:
        <Button
          aria-label="그룹 지정…"
          aria-haspopup="menu"
          aria-expanded={groupAnchor !== null}
          onClick={(event) => setGroupAnchor(groupAnchor ? null : event.currentTarget)}
        >
          지정…
          <ChevronDown size={14} />
        </Button>
        {groupAnchor && (
          <Menu
            label="그룹"
            anchor={groupAnchor}
            onClose={() => setGroupAnchor(null)}
            items={[groupEntry('(그룹 해제)', null), ...data.groups.map(({ _id, name }) => groupEntry(name, _id))]}
          />
        )}
      </span>
      <TextField
        aria-label="태그 추가"
        placeholder="태그 추가 후 Enter"
        className="w-40"
        value={tag}
        onChange={(event) => setTag(event.target.value)}
        onKeyDown={(event) => void addTag(event)}
      />
      <Button variant="plain" className="ml-auto" onClick={onClear}>
        선택 해제
      </Button>
      {isAssigning && (
        <BulkAssignDialog
          count={selected.length}
          playlists={data.playlists}
          schedules={data.schedules}
          onClose={() => setIsAssigning(false)}
          onApply={(assignment) => {
            // Closes without waiting for the server, and the dialog's draft goes with it; after a
            // failure the assignment has to be chosen again.
            setIsAssigning(false)
            void update.run('편성 배정', { assignment })
          }}
        />
      )}
    </section>
  )
}
