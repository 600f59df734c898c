/*
 * Puts together the details of one item: a summary, its schedule, its links and its records, in a
 * drawer over the chart or a panel beside it. The drafts for schedule and link are held here and
 * not in their sections, because closing has to end them. The sections and the share button run
 * their work through one shared action, whose busy state guards them all. After a change the owner
 * is asked to reload, and the records are fetched again where the change may have added to them.
 */
import { Send } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { useBackButton } from '~/foundation/kit/layers/back-button'
import { useEscape } from '~/foundation/kit/layers/keys'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailHeading, DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import type { PluginContext } from '~/foundation/plugins/context'
import { ColorDot } from '../ColorDot'
import type { GanttLink, GanttNode } from '../records'
import { fetchGanttAnnotations } from '../service'
import { useNotifiedAction } from '../use-notified-action'
import { AnnotationsSection } from './AnnotationsSection'
import { LinksSection, useLinkDraft } from './LinksSection'
import { ScheduleSection } from './ScheduleSection'
import { type ScheduleForm, scheduleFormOf } from './schedule-form'
import { shareNodeToChannel } from './share-node'

interface GanttNodeEditorProps {
  node: GanttNode
  allNodes: GanttNode[]
  links: GanttLink[]
  ctx: PluginContext
  /** Over the chart instead of beside it. */
  asDrawer: boolean
  onClose(): void
  /**
   * Gets only the fields that changed, along with the node they belong to.
   */
  onSaveSchedule(node: GanttNode, changes: Partial<ScheduleForm>): Promise<void>
  /** Asks for the timeline to be loaded anew. */
  onChanged(): void
}

/** One item with its dates, links and records. Another item needs another `key`. */
export function GanttNodeEditor({ node, allNodes, links, ctx, asDrawer, onClose, onSaveSchedule, onChanged }: GanttNodeEditorProps) {
  const annotations = useLoad(node.id, (id) => fetchGanttAnnotations(id))
  // The work is passed in with each run, so one action serves every section. The name, such as
  // 'add' or 'share', is also its key.
  const change = useNotifiedAction(ctx, (_name: string, work: () => Promise<void>) => work(), { keyOf: (name) => name })
  const section = { node, ctx, change }
  // Bound to the node's id, and measured against the form made from the node as it is now.
  const schedule = useRecordDraft(`gantt-schedule:${node.id}`, scheduleFormOf(node))
  const link = useLinkDraft(node.id)
  // The drawer hears both keys by itself.
  useBackButton(!asDrawer, close)
  // Both hooks are switched by their argument instead of being called conditionally, which the
  // rules of hooks forbid. `close` can be used before its place in the text because function
  // declarations are hoisted.
  useEscape(!asDrawer, close)

  /** A record that is being written stays, as a comment does; and a save under way can still fail. */
  function close() {
    // While an action runs the drafts are left alone, so that what was entered is still there if
    // it fails. The editor closes either way.
    if (!change.isBusy) {
      schedule.end()
      link.end()
    }
    onClose()
  }

  // For changes that can show up among the records as well as in the timeline. The reload is not
  // waited for, so the timeline is asked to load at the same time.
  function reloadWithRecords() {
    void annotations.reload()
    onChanged()
  }

  // The records are not fetched again here, as their item is gone; only the timeline needs to
  // load.
  function closeDeleted() {
    onClose()
    onChanged()
  }

  const title = (
    <span className="flex items-center gap-2">
      <ColorDot color={node.color} />
      <span className="truncate">{node.sourceLabel}</span>
    </span>
  )
  const footer = (
    <Button
      variant="secondary"
      icon={<Send size={14} />}
      disabled={change.isBusy}
      onClick={() => void change.run('share', () => shareNodeToChannel(ctx, node))}
    >
      채널로 공유
    </Button>
  )
  // Built once for both frames, so drawer and panel cannot differ in content. `section` hands each
  // part the same node, context and action.
  const sections = (
    <>
      <Summary node={node} />
      <ScheduleSection {...section} draft={schedule} onSave={onSaveSchedule} onChanged={reloadWithRecords} onDeleted={closeDeleted} />
      <LinksSection {...section} draft={link} allNodes={allNodes} links={links} onChanged={onChanged} />
      <AnnotationsSection {...section} annotations={annotations} onChanged={reloadWithRecords} />
    </>
  )

  // The drawer scrolls its body itself and limits its width to 88%, which leaves a strip of the
  // chart visible on narrow screens.
  if (asDrawer) {
    return (
      <SideDrawer
        title={title}
        footer={footer}
        width={400}
        maxWidth="88%"
        bodyClassName="min-h-0 flex-1 divide-y divide-line overflow-y-auto"
        onClose={close}
      >
        {sections}
      </SideDrawer>
    )
  }
  return (
    <DetailPanel label="항목 상세" title={title} footer={footer} onClose={close}>
      {sections}
    </DetailPanel>
  )
}

/**
 * Tags and texts without a value are left out entirely, so an item with few fields shows no empty
 * boxes. Line breaks in the description and notes are kept.
 */
function Summary({ node }: { node: GanttNode }) {
  return (
    <DetailSection>
      <DetailHeading>{node.title}</DetailHeading>
      <div className="flex flex-wrap gap-1">
        <Tag tone="indigo">{node.statusCategory}</Tag>
        <Tag tone="indigo">{node.progress}%</Tag>
        {node.milestone && <Tag tone="indigo">마일스톤</Tag>}
        {node.criticalPath && <Tag tone="rose">크리티컬</Tag>}
        {node.assignee && <Tag>{node.assignee}</Tag>}
      </div>
      {node.description && <p className="mt-3 whitespace-pre-wrap text-body">{node.description}</p>}
      {node.notes && <p className="mt-2 whitespace-pre-wrap text-muted text-small">{node.notes}</p>}
    </DetailSection>
  )
}
