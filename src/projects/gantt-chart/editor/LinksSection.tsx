/*
 * Lists the links that start or end at the open item and offers a form to add another. What is
 * typed lives in the draft, which the caller makes with the hook and passes in, so this component
 * holds no state of its own. Adding and removing both go through `change.run`, one at a time. The
 * list is not altered here: after a success `onChanged` asks for the timeline anew, and the new
 * links arrive as props.
 */
import { X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { entryOf } from '~/foundation/store/entry-of'
import { useEntryDraft } from '../../shared/entry-draft'
import { type GanttLink, type GanttNode, ganttLinkKindLabels } from '../records'
import { createGanttLink, deleteGanttLink } from '../service'
import type { SectionProps } from './section'

/**
 * The key holds the node's id, so a half-filled link for one item does not turn up in another. An
 * empty target means that none is chosen yet, which keeps the connect button disabled.
 */
export const useLinkDraft = (nodeId: string) => useEntryDraft(`gantt-link:${nodeId}`, { target: '', kind: 'depends_on', note: '' }, 'kind')

interface LinksSectionProps extends SectionProps {
  allNodes: GanttNode[]
  links: GanttLink[]
  draft: ReturnType<typeof useLinkDraft>
}

export function LinksSection({ node, allNodes, links, draft, ctx, change, onChanged }: LinksSectionProps) {
  const { target, kind, note } = draft.fields
  // Either end counts, so the same link is listed in the editors of both its items.
  const related = links.filter((link) => link.from_node === node.id || link.to_node === node.id)
  // An item that is not among `allNodes` is shown by its id, so that the link can still be
  // recognised and removed.
  const titleOf = (id: string) => allNodes.find((other) => other.id === id)?.title ?? id
  // The arrow tells the direction as seen from the open item: a link from A to B reads "→ B" in
  // A's editor and "← A" in B's.
  const otherEndOf = (link: GanttLink) => (link.from_node === node.id ? `→ ${titleOf(link.to_node)}` : `← ${titleOf(link.from_node)}`)

  // The draft ends only after the server has accepted the link. If the request fails, the await
  // throws, the steps after it are skipped, the typed fields stay, and `change.run` shows the
  // failure.
  async function connect() {
    await createGanttLink({ from_node: node.id, to_node: target, kind, note })
    draft.endAdded()
    ctx.notify('교차 의존성을 추가했습니다', 'success')
    onChanged()
  }

  // Run under the link's own `_id`, so that a failure is shown until removing this same link
  // succeeds, not another one.
  async function disconnect(link: GanttLink) {
    await deleteGanttLink(link._id)
    onChanged()
  }

  return (
    <DetailSection title="교차 의존성 · 영향">
      {related.length === 0 && <p className="text-muted text-small">연결 없음</p>}
      <ul>
        {related.map((link) => (
          <li key={link._id} className="flex min-h-8 items-center gap-1.5">
            <span {...tooltip(otherEndOf(link))} className="min-w-0 flex-1 truncate text-body">
              {otherEndOf(link)}
            </span>
            <Tag>{entryOf(ganttLinkKindLabels, link.kind) ?? link.kind}</Tag>
            <IconButton
              label="연결 제거"
              size="small"
              disabled={change.isBusy}
              onClick={() => void change.run(link._id, () => disconnect(link))}
            >
              <X />
            </IconButton>
          </li>
        ))}
      </ul>
      <div className="mt-3 flex flex-col gap-2">
        <SelectField
          aria-label="대상 항목"
          className="w-full"
          value={target}
          onChange={(event) => draft.change({ target: event.target.value })}
        >
          <option value="">대상 항목 선택…</option>
          <TargetOptions nodes={allNodes} exceptId={node.id} />
        </SelectField>
        <div className="flex justify-between gap-2">
          <SelectField aria-label="연결 종류" value={kind} onChange={(event) => draft.change({ kind: event.target.value })}>
            {optionsOf(Object.entries(ganttLinkKindLabels))}
          </SelectField>
          <Button variant="secondary" disabled={change.isBusy || !target} onClick={() => void change.run(`connect ${target}`, connect)}>
            연결
          </Button>
        </div>
        <TextField
          aria-label="연결 메모"
          placeholder="메모(선택)"
          value={note}
          onChange={(event) => draft.change({ note: event.target.value })}
        />
      </div>
    </DetailSection>
  )
}

/** There may be thousands, which typing a note must not render again. */
function TargetOptions({ nodes, exceptId }: { nodes: GanttNode[]; exceptId: string }) {
  // The open item is left out, so it cannot be linked to itself here. The source label in front
  // tells items apart that have the same title in different sources.
  return nodes
    .filter(({ id }) => id !== exceptId)
    .map(({ id, sourceLabel, title }) => <option key={id} value={id}>{`[${sourceLabel}] ${title}`}</option>)
}
