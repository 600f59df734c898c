/*
 * Puts the roadmap screen together and joins its parts. Records, selection and ticks come from
 * useRoadmap, while the filter and the open overlay are kept here. Items are narrowed in one
 * chain, from source to shown to groups, which feeds the list, the timeline and the arrow keys
 * alike. Changes go through useItemActions, and dialogs are opened by setting the one overlay
 * value.
 */
import { type KeyboardEvent, useRef, useState } from 'react'
import { consumeEscape, useEscape } from '~/foundation/kit/layers/keys'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import type { PluginContext } from '~/foundation/plugins/context'
import { useVisionHotkeys } from '../agents/hotkeys'
import { VisionBulkBar } from '../decisions/VisionBulkBar'
import { VisionItemDetail } from '../detail/VisionItemDetail'
import { filterItems, type ItemFilter, noFilter } from '../items/filter'
import { groupByPriority } from '../items/groups'
import { VisionItemList } from '../items/VisionItemList'
import { ProjectPicker } from '../projects/ProjectPicker'
import { countByProject } from '../projects/project-counts'
import { useVisionSettings } from '../settings/settings'
import { useIsRoadmapCovered } from '../settings-view/cover'
import { VisionTimeline } from '../timeline/VisionTimeline'
import { neighbourOf } from './figures'
import { NoActiveProjectNotice } from './NoActiveProjectNotice'
import { NothingSelected } from './NothingSelected'
import { type Overlay, Overlays } from './Overlays'
import { RoadmapHeader } from './RoadmapHeader'
import { useItemActions } from './use-item-actions'
import { useRoadmap } from './use-roadmap'
import { useServices } from './use-services'
import { useViewMode } from './view-mode'

/**
 * The width of the side pane in each mode: the list beside the detail, or the detail beside the
 * timeline.
 */
const listWidth = 420
const detailWidth = 480

/** The roadmap: the items of a project by how soon they are due, as a list or as a timeline, beside the detail of one. */
export function VisionView({ ctx }: { ctx: PluginContext }) {
  const settings = useVisionSettings()
  const roadmap = useRoadmap(ctx)
  // Called here so that the services see the same settings and roadmap as the screen; the agent it
  // returns is only passed to the header.
  const agent = useServices(ctx, settings, roadmap)
  const [mode, setMode] = useViewMode()
  const [filter, setFilter] = useState(noFilter)
  const [overlay, setOverlay] = useState<Overlay>()
  const searchRef = useRef<HTMLInputElement>(null)

  const { projects, items, project, isLoading, isRead, select, openItem, clearTicks } = roadmap
  // These are not filtered, so the figures in the header stay the same while the user searches.
  // Without a project they are empty.
  const projectItems = items.filter((item) => item.project_id === project?.id)
  const source = filter.allProjects ? items : projectItems
  const shown = filterItems(source, filter)
  const groups = groupByPriority(shown)
  // Looked up in source and not in shown: an item that the search hides stays open, while one
  // outside the source has no detail.
  const selected = source.find(({ id }) => id === roadmap.itemId)
  // What has left the list since, as by a move or with the end of a search, is not what its user means.
  const ticked = roadmap.ticked.filter((id) => source.some((item) => item.id === id))
  // The trimmed ticks replace those of the roadmap, so that a bulk action works on the same items
  // that the bulk bar counts.
  const actions = useItemActions(ctx, { ...roadmap, ticked })

  // Takes one step at a time. With two items ticked and one open, the first call clears the ticks
  // and the second closes the item.
  const stepBack = () => (ticked.length > 0 ? clearTicks() : select(undefined))
  // Active only while ticks are there and no item is open. With an item open, the ticks are
  // cleared through stepBack, which ListDetail gets as its onClose.
  useEscape(ticked.length > 0 && !selected, clearTicks)
  // With nothing selected, or with the selected item hidden by the filter, down leads to the first
  // item shown and up to the last. At either end the same item is selected again, and an empty
  // list clears the selection.
  const selectNeighbour = (step: 1 | -1) => select(neighbourOf(groups, selected?.id, step)?.id)
  const editNewProject = () => setOverlay({ kind: 'project' })
  const newItem = () => void actions.create()
  // The second argument is true only while useIsRoadmapCovered says no. That hook is called on
  // every render, as the rules of hooks demand.
  useVisionHotkeys(
    {
      'cmd+n': editNewProject,
      'cmd+i': newItem,
      'cmd+j': () => setOverlay({ kind: 'concierge' }),
      'cmd+k': () => {
        // Focus comes first, then the old text is selected so that typing replaces it. Nothing
        // happens while no search field is mounted.
        searchRef.current?.focus()
        searchRef.current?.select()
      },
      'cmd+e': () => setOverlay({ kind: 'exchange' }),
      arrowdown: () => selectNeighbour(1),
      arrowup: () => selectNeighbour(-1),
    },
    !useIsRoadmapCovered(),
  )

  // The key gives every item a detail of its own, so state inside it does not carry over from one
  // item to the next. The project is looked up by the item and not taken from the header, since
  // with all projects shown the two can differ.
  const detail = selected && (
    <VisionItemDetail
      key={selected.id}
      item={selected}
      project={projects.find(({ id }) => id === selected.project_id)}
      projects={projects}
      allItems={items}
      searchQ={filter.search}
      onProgress={(progress) => actions.setProgress(selected, progress)}
      onStatus={(status) => void actions.setStatus(selected, status)}
      onAddDecision={(text) => actions.addDecision(selected, text)}
      onPickDecision={() => setOverlay({ kind: 'decision', item: selected })}
      onMove={(projectId) => void actions.move(selected, projectId)}
      onDelete={() => void actions.remove(selected)}
      onJump={openItem}
      onClose={() => select(undefined)}
    />
  )
  // The element is created in both modes but mounted only in list mode. Its filter changes are
  // partial and are laid over the current filter, so a new search text leaves the other choices as
  // they are.
  const list = (
    <VisionItemList
      filter={filter}
      onFilter={(changes: Partial<ItemFilter>) => setFilter({ ...filter, ...changes })}
      searchRef={searchRef}
      groups={groups}
      source={source}
      project={project}
      projects={projects}
      isLoading={isLoading}
      selectedId={selected?.id}
      ticked={ticked}
      bulkBar={
        ticked.length > 0 && (
          <VisionBulkBar
            selectedCount={ticked.length}
            projects={projects}
            currentProjectId={project?.id}
            onClear={clearTicks}
            onMove={(projectId) => void actions.moveTicked(projectId)}
            onSetStatus={(status) => void actions.setStatusOfTicked(status)}
            onDelete={() => void actions.removeTicked()}
          />
        )
      }
      onOpen={openItem}
      onTick={roadmap.tick}
      onChangePriority={(id, priority) => void actions.setPriority(id, priority)}
      onReorder={(ids) => void actions.reorder(ids)}
      onNewItem={newItem}
      onNewProject={editNewProject}
    />
  )
  // Takes the filtered items without the groups, so a filter set in the list holds here as well.
  const timeline = <VisionTimeline items={shown} project={project} selectedId={selected?.id} onSelect={openItem} searchQ={filter.search} />
  // The two modes swap roles: the detail is the main pane beside the list, but the side pane
  // beside the timeline. Different keys make React mount a new ListDetail on a switch and not
  // carry the state of one layout into the other.
  const screen =
    mode === 'list' ? (
      <ListDetail
        key={mode}
        list={list}
        sideWidth={listWidth}
        detail={detail}
        placeholder={<NothingSelected hasProject={project !== undefined} />}
        onClose={stepBack}
      />
    ) : (
      <ListDetail key={mode} main="list" list={timeline} sideWidth={detailWidth} detail={detail} onClose={stepBack} />
    )
  // Nothing read is not the same as no projects.
  const hasFailed = !isRead && roadmap.error !== undefined
  // The error replaces the screen only while isRead is false, so a reload that fails later leaves
  // the roadmap in place. The notice waits until reading is over. It also appears when there are
  // no projects at all, because every() is true for an empty array, and it makes way for the
  // project editor.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps a key from what lies around the fields.
    <div className="h-full" onKeyDown={keepEscapeInFields}>
      <Page>
        <RoadmapHeader
          picker={
            <ProjectPicker
              projects={projects}
              selectedId={project?.id}
              countsByProject={countByProject(items)}
              onSelect={(id) => roadmap.openProject(id)}
              onCreateNew={editNewProject}
            />
          }
          project={project}
          items={projectItems}
          settings={settings}
          agent={agent}
          mode={mode}
          isLoading={isLoading}
          isRead={isRead}
          onMode={setMode}
          onEditProject={() => project && setOverlay({ kind: 'project', id: project.id })}
          onOpenAudit={() => setOverlay({ kind: 'audit' })}
          onOpenConcierge={() => setOverlay({ kind: 'concierge' })}
          onOpenExchange={() => setOverlay({ kind: 'exchange' })}
          onRefresh={() => void roadmap.reload()}
          onNewItem={newItem}
        />
        <PageBody padded={false}>
          {hasFailed ? (
            <ErrorState title="로드맵을 불러오지 못했습니다" description={roadmap.error} onRetry={() => void roadmap.reload()} />
          ) : (
            screen
          )}
          {isRead && !isLoading && projects.every(({ archived }) => archived) && overlay?.kind !== 'project' && (
            <NoActiveProjectNotice onNewProject={editNewProject} />
          )}
        </PageBody>
      </Page>
      {overlay && (
        <Overlays ctx={ctx} overlay={overlay} roadmap={roadmap} onAddDecision={actions.addDecision} onClose={() => setOverlay(undefined)} />
      )}
    </div>
  )
}

/** Escape belongs to whoever types: it neither closes the item nor drops the selection. What lies above the page has its own. */
function keepEscapeInFields(event: KeyboardEvent<HTMLElement>) {
  // React passes events up the component tree, so keys typed in a dialog that is rendered
  // elsewhere in the DOM can arrive here too. The contains test leaves those alone.
  const { target, currentTarget } = event
  // The instanceof test comes first because an event target need not be an element with matches().
  // Check boxes are left out, so Escape on a focused one can still clear the ticks.
  if (target instanceof HTMLElement && currentTarget.contains(target) && target.matches('input:not([type=checkbox]), textarea')) {
    // The key is not tested here: consumeEscape is given the event for whatever key was pressed.
    consumeEscape(event)
  }
}
