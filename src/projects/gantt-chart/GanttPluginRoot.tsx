import { Layers, Plus, TriangleAlert } from 'lucide-react'
import { useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { GanttTimeline } from './chart/GanttTimeline'
import { fetchGanttAnalysis, fetchGanttTimeline, updateGanttNode } from './client'
import { GanttNodeEditor } from './editor/GanttNodeEditor'
import { ImpactAnalysisPanel } from './impact/ImpactAnalysisPanel'
import { NewGanttItemForm } from './NewGanttItemForm'
import { type GanttFilter, type GanttNode, type GanttSource, type GanttTimelineData, ganttSourceKeys, type ImpactFinding } from './records'
import { SourcePanel } from './SourcePanel'
import { type Grouping, groupings, groupTimeline } from './timeline/grouping'
import { ganttZoomLevels, type Zoom, type ZoomChoice, zoomLabel } from './timeline/zoom'
import { useNotifiedAction } from './use-notified-action'

/** What is open beside the chart. */
type Side = { kind: 'item'; id: string } | { kind: 'findings'; findings: ImpactFinding[] }

const editorWidth = 360
const impactWidth = 380
const nothingLoaded: Pick<GanttTimelineData, 'nodes' | 'links'> = { nodes: [], links: [] }

export function GanttPluginRoot({ ctx }: { ctx: PluginContext }) {
  const [sources, setSources] = useState<GanttSource[]>([...ganttSourceKeys])
  const [search, setSearch] = useState('')
  const [grouping, setGrouping] = useState<Grouping>('source')
  const [scale, setScale] = useState<ZoomChoice>('auto')
  const [resolvedZoom, setResolvedZoom] = useState<Zoom>('month')
  const [showsSources, setShowsSources] = useState(false)
  const [isAdding, setIsAdding] = useState(false)
  const [side, setSide] = useState<Side | null>(null)
  const [focus, setFocus] = useState<ReadonlySet<string>>()
  const [frame, isCramped] = useNarrowerThan(2 * impactWidth)

  const filter: GanttFilter = { sources, search: search.trim() || undefined }
  const timeline = useLoad(filter, fetchGanttTimeline, { keepPrevious: true })
  const { nodes, links } = timeline.data ?? nothingLoaded
  const grouped = useGrouped(nodes, grouping)
  const reload = () => void timeline.reload()
  const reschedule = useReschedule(ctx, timeline)
  const analyse = useNotifiedAction(ctx, async () => setSide({ kind: 'findings', findings: await fetchGanttAnalysis(filter) }))

  function closeSide() {
    if (side?.kind === 'findings') setFocus(undefined)
    setSide(null)
  }

  // An item that took long to delete must not close what was opened meanwhile.
  const closeEditor = () => setSide((shown) => (shown === side ? null : shown))

  const selected = side?.kind === 'item' ? nodes.find(({ id }) => id === side.id) : undefined
  const editor = selected && (
    <GanttNodeEditor
      key={selected.id}
      node={selected}
      allNodes={nodes}
      links={links}
      ctx={ctx}
      asDrawer={isCramped}
      onClose={closeEditor}
      onChanged={reload}
    />
  )
  const impact = side?.kind === 'findings' && (
    <ImpactAnalysisPanel
      fullScreen={isCramped}
      findings={side.findings}
      filter={filter}
      ctx={ctx}
      onClose={closeSide}
      onFocus={(ids) => setFocus(new Set(ids))}
    />
  )
  const chart =
    timeline.error !== undefined ? (
      <ErrorState title={timeline.error} onRetry={reload} />
    ) : timeline.data ? (
      <GanttTimeline
        {...grouped}
        links={links}
        selectedId={selected?.id ?? null}
        highlight={focus}
        search={search}
        scale={scale}
        onSelect={(id) => setSide({ kind: 'item', id })}
        onReschedule={reschedule}
        onResolvedScale={setResolvedZoom}
      />
    ) : (
      <Loading />
    )

  return (
    <Page>
      <div ref={frame} className="flex shrink-0 flex-col gap-2 border-line border-b px-5 py-2 narrow:px-4">
        <div className="flex flex-wrap items-center gap-2">
          <ToggleButton pressed={showsSources} onClick={() => setShowsSources(!showsSources)}>
            <Layers size={14} />
            소스
          </ToggleButton>
          <FilterSelect label="묶는 기준" options={groupings} value={grouping} onChange={setGrouping} />
          <FilterSelect label="시간축 단위" options={zoomOptions(scale, resolvedZoom)} value={scale} onChange={setScale} />
          <div className="w-47 narrow:order-last narrow:w-full">
            <SearchField placeholder="항목 검색" value={search} onSearch={setSearch} />
          </div>
          <span role="status" className="text-muted text-small">
            {nodes.length}건
          </span>
          <div className="ml-auto flex items-center gap-2">
            <RefreshButton loading={timeline.isLoading} onClick={reload} />
            <Button variant="secondary" icon={<Plus size={14} />} onClick={() => setIsAdding(true)}>
              새 항목
            </Button>
            <Button variant="primary" icon={<TriangleAlert size={14} />} busy={analyse.isBusy} onClick={() => void analyse.run()}>
              영향 분석
            </Button>
          </div>
        </div>
        {showsSources && <SourcePanel sources={sources} onChange={setSources} meta={timeline.data?.meta} />}
      </div>
      <PageBody padded={false}>
        <ListDetail
          main="list"
          list={chart}
          detail={!isCramped && (impact || editor)}
          sideWidth={impact ? impactWidth : editorWidth}
          onClose={closeSide}
        />
      </PageBody>
      {isCramped && (impact || editor)}
      {isAdding && <NewGanttItemForm ctx={ctx} onClose={() => setIsAdding(false)} onCreated={reload} />}
    </Page>
  )
}

/** A hook, so that the compiler keeps the groups for as long as the items stay. */
function useGrouped(nodes: GanttNode[], grouping: Grouping) {
  'use memo'
  return groupTimeline(nodes, grouping)
}

function zoomOptions(scale: ZoomChoice, resolved: Zoom): { value: ZoomChoice; label: string }[] {
  const auto = scale === 'auto' ? `자동 · ${zoomLabel(resolved)}` : '자동'
  return [{ value: 'auto', label: auto }, ...ganttZoomLevels.map(({ key, label }) => ({ value: key, label }))]
}

/** The bar stays where it was dropped; the load that follows the last change has the last word. */
function useReschedule(ctx: PluginContext, timeline: Load<GanttTimelineData>) {
  const [inTurn] = useState(createTurns)
  const changes = useRef(0)
  const save = useNotifiedAction(
    ctx,
    async (node: GanttNode, start: string, end: string) => {
      await inTurn(() => updateGanttNode(node.refId, { start, end }))
      ctx.notify(`일정 변경: ${start} ~ ${end}`, 'success')
    },
    { overlapping: true },
  )
  return (node: GanttNode, start: string, end: string) => {
    if (start === node.start && end === node.end) return
    timeline.update((data) => ({ ...data, nodes: data.nodes.map((other) => (other.id === node.id ? { ...other, start, end } : other)) }))
    const change = ++changes.current
    void save.run(node, start, end).then(() => {
      if (change === changes.current) void timeline.reload()
    })
  }
}
