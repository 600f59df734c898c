/*
 * Holds the state of the Gantt screen and ties toolbar, chart and side panel to it. The chosen
 * sources and the search form one filter, which loads the timeline and also goes to the impact
 * analysis and the coordination. The loaded nodes are grouped for the chart. An open item and the
 * findings share the place beside the chart, and the item takes precedence. Schedule edits go
 * through `useSchedule`, which can change the shown data at once or load it again.
 */
import { Layers, Plus, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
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
import { GanttNodeEditor } from './editor/GanttNodeEditor'
import type { ScheduleForm } from './editor/schedule-form'
import { ImpactAnalysisPanel } from './impact/ImpactAnalysisPanel'
import { useCoordination } from './impact/use-coordination'
import { NewGanttItemForm } from './NewGanttItemForm'
import { type GanttFilter, type GanttNode, type GanttSource, type GanttTimelineData, ganttSourceKeys, type ImpactFinding } from './records'
import { SourcePanel } from './SourcePanel'
import { fetchGanttAnalysis, fetchGanttTimeline } from './service'
import { type Grouping, groupings, groupTimeline } from './timeline/grouping'
import { ganttZoomLevels, type Zoom, type ZoomChoice, zoomLabel } from './timeline/zoom'
import { useNotifiedAction } from './use-notified-action'
import { useSchedule } from './use-schedule'

const editorWidth = 360
const impactWidth = 380
/**
 * One object for all renders: until data arrives, `nodes` stays the same array, and groups kept
 * for it stay valid.
 */
const nothingLoaded: Pick<GanttTimelineData, 'nodes' | 'links'> = { nodes: [], links: [] }

export function GanttPluginRoot({ ctx }: { ctx: PluginContext }) {
  // Starts with all sources on, in a copy, so the state does not hold the shared key list itself.
  const [sources, setSources] = useState<GanttSource[]>([...ganttSourceKeys])
  const [search, setSearch] = useState('')
  const [grouping, setGrouping] = useState<Grouping>('source')
  const [scale, setScale] = useState<ZoomChoice>('auto')
  // Reported by the chart through `onResolvedScale`. It only serves to name the zoom in the label
  // of the automatic choice.
  const [resolvedZoom, setResolvedZoom] = useState<Zoom>('month')
  const [showsSources, setShowsSources] = useState(false)
  const [isAdding, setIsAdding] = useState(false)
  // Beside the chart stands the open item, else the findings.
  const [opened, setOpened] = useState<GanttNode | null>(null)
  const [findings, setFindings] = useState<ImpactFinding[] | null>(null)
  const [focus, setFocus] = useState<ReadonlySet<string>>()
  // Below 760 pixels, twice 380, the findings would take more than half of the width, so the
  // panels leave the side of the chart.
  const [frame, isCramped] = useNarrowerThan(2 * impactWidth)

  // A search of nothing but spaces becomes undefined, so it gives the same filter as an empty
  // field.
  const filter: GanttFilter = { sources, search: search.trim() || undefined }
  const timeline = useLoad(filter, fetchGanttTimeline, { keepPrevious: true })
  const { nodes, links } = timeline.data ?? nothingLoaded
  const grouped = useGrouped(nodes, grouping)
  const reload = () => void timeline.reload()
  const schedule = useSchedule(ctx, { show: showSchedule, reload })
  const coordination = useCoordination(ctx, filter)
  // As the timeline has it now, and as it was while a search keeps it from the timeline.
  const selected = nodes.find(({ id }) => id === opened?.id) ?? opened

  // A function declaration, because `useSchedule` is handed it further up, where a `const` would
  // not be set yet. It changes both places that hold an item: the loaded list and `opened`, which
  // stands in when a search has taken the item off the list.
  function showSchedule(id: string, changes: Partial<ScheduleForm>) {
    const change = (node: GanttNode) => (node.id === id ? { ...node, ...changes } : node)
    timeline.update((data) => ({ ...data, nodes: data.nodes.map(change) }))
    setOpened((node) => node && change(node))
  }

  // An item that took long to delete must not close what was opened meanwhile.
  const closeEditor = () => setOpened((node) => (node?.id === opened?.id ? null : node))

  // What was opened since stays; the findings then wait behind it.
  const analyse = useNotifiedAction(ctx, async () => {
    // The run keeps the `closeEditor` of the render it was started from. Started with A open, it
    // closes A, but not a B opened while it was waiting. If the fetch fails, neither step happens,
    // and the earlier findings and the open item remain.
    setFindings(await fetchGanttAnalysis(filter))
    closeEditor()
  })

  // Leaves `focus` alone, so the chart's highlight outlasts the findings when an item is opened;
  // only `closeImpact` clears it as well.
  function dropFindings() {
    setFindings(null)
    coordination.close()
  }

  function closeImpact() {
    setFocus(undefined)
    dropFindings()
  }

  // An id that is not among the loaded nodes leaves nothing open.
  function select(id: string) {
    setOpened(nodes.find((node) => node.id === id) ?? null)
    dropFindings()
  }

  // With the id as key, opening another item mounts a new editor instead of carrying over what was
  // typed for the last one.
  const editor = selected && (
    <GanttNodeEditor
      key={selected.id}
      node={selected}
      allNodes={nodes}
      links={links}
      ctx={ctx}
      asDrawer={isCramped}
      onClose={closeEditor}
      onSaveSchedule={schedule.save}
      onChanged={reload}
    />
  )
  // Null means that no findings are held. An empty list is an answer too and still opens the
  // panel.
  const impact = !selected && findings && (
    <ImpactAnalysisPanel
      fullScreen={isCramped}
      findings={findings}
      coordination={coordination}
      ctx={ctx}
      onClose={closeImpact}
      onFocus={(ids) => setFocus(new Set(ids))}
    />
  )
  // The error is tested before the data, so a failed load shows the error with its retry even when
  // older data is still there.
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
        onSelect={select}
        onReschedule={schedule.reschedule}
        onResolvedScale={setResolvedZoom}
      />
    ) : (
      <Loading />
    )

  // At most one of `impact` and `editor` is set, as the first needs `selected` to be absent and
  // the second needs it present. The one that is set appears either inside `ListDetail` or, on a
  // cramped page, after `PageBody`, never in both. The side's width and close handler follow the
  // same choice.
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
          onClose={selected ? closeEditor : closeImpact}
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

/**
 * While the automatic choice is active, its label also names the zoom now in use; with a fixed
 * zoom chosen, it is the plain word alone.
 */
function zoomOptions(scale: ZoomChoice, resolved: Zoom): { value: ZoomChoice; label: string }[] {
  const auto = scale === 'auto' ? `자동 · ${zoomLabel(resolved)}` : '자동'
  return [{ value: 'auto', label: auto }, ...ganttZoomLevels.map(({ key, label }) => ({ value: key, label }))]
}
