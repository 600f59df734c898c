/*
 * Lists the plugins the user may open, under a heading that folds them away. `ToolsSection` joins
 * the built-in and the installed ones, filters them by permission and leaves the sidebar
 * altogether when nothing remains. `ToolList` shows one category of them and remembers the choice
 * in local storage. A click goes through `openTool`, which picks between a window of the tool's
 * own, the usual view and the page of a tool that can't run here. Whether the parent has it open
 * is not kept here but handed in.
 */
import { Blocks, Briefcase, ChevronRight, Code, type LucideIcon, Monitor, Network, Plug, Plus, Shield, Wrench } from 'lucide-react'
import { useState } from 'react'
import { SidebarRow } from '~/channels/sidebar/rows/SidebarRow'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { useDelayedUnmount } from '~/foundation/kit/layers/presence'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ErrorBoundary } from '~/foundation/kit/states/ErrorBoundary'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { usePermissions } from '~/foundation/people/permissions'
import { useInstalledExternalPlugins } from '~/foundation/plugins/external'
import { type PluginCategory, pluginCategoryLabels } from '~/foundation/plugins/labels'
import type { PluginEntry } from '~/foundation/plugins/manifest'
import { hostPlatform, isPluginAvailableOn } from '~/foundation/plugins/platforms'
import { pluginRegistry } from '~/foundation/plugins/registry'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { openViewOrPopOut } from '../frame/open-view'
import { TasksBadge } from './TasksBadge'
import { shownCategories, visibleTools } from './tool-list'

/**
 * Its code is imported only when the dialog is first rendered. After that `isMarketOpen` goes
 * between true and false and never back to null, so the dialog stays mounted while closed.
 */
const PluginMarketDialog = onDemand(async () => (await import('~/foundation/plugins/PluginMarketDialog')).PluginMarketDialog, 'dialog')

/**
 * As a `Record` over all categories it fails to compile when a new category has no icon.
 */
const toolCategoryIcons: Record<PluginCategory, LucideIcon> = {
  work: Briefcase,
  utility: Wrench,
  network: Network,
  security: Shield,
  integration: Plug,
  developer: Code,
}

/** How long the list takes to open or close. */
const openingMs = 300

/**
 * Changing this key forgets the category that users have chosen.
 */
const categoryKey = 'parlora.pluginCategory'

const openInPlace = (id: string) => useAppStore.getState().setCurrentPlugin(id)

/**
 * Availability comes first, so `launch` is never called on a host that can't run the tool. A tool
 * in `window` mode without a `launch` opens like the others.
 */
function openTool(tool: PluginEntry): void {
  // Where a tool can't run, its page says so.
  if (!isPluginAvailableOn(tool, hostPlatform)) openInPlace(tool.id)
  else if (tool.launchMode === 'window' && tool.launch) tool.launch()
  else openViewOrPopOut('plugin', tool.id, () => openInPlace(tool.id))
}

/** The tools, one category at a time, folded away until wanted. */
export function ToolsSection({ isOpen, onToggle }: { isOpen: boolean; onToggle(isOpen: boolean): void }) {
  const { canSee } = usePermissions()
  const external = useInstalledExternalPlugins()
  // Keeps the list rendered while it folds up. `openingMs` must agree with `duration-300` on the
  // grid below; were it shorter, the list would vanish midway. In that time `inert` keeps its
  // buttons from being used.
  const isRendered = useDelayedUnmount(isOpen, openingMs)
  // Computed on each render, so tools appear or go as soon as permissions or installed plugins
  // change.
  const tools = visibleTools([...pluginRegistry, ...external], canSee)
  // `active` is undefined only when no category has a tool, whatever the choice, so here it just
  // tells whether there is anything to show. The hooks stand above this return because they have
  // to run on every render.
  if (!shownCategories(tools, '').active) return null
  return (
    <div className={classes('flex shrink-[999] flex-col border-line border-t', isOpen ? 'min-h-23' : 'min-h-9 narrow:min-h-11')}>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => onToggle(!isOpen)}
        className="flex h-9 w-full shrink-0 items-center gap-2 px-4 text-left font-medium text-soft transition-colors hover:bg-hover narrow:h-11 narrow:text-title"
      >
        <Blocks size={16} />
        플러그인
        <ChevronRight size={14} className={classes('ml-auto transition-transform', isOpen && 'rotate-90')} />
      </button>
      {isRendered && (
        <div
          inert={!isOpen}
          className={classes(
            'grid min-h-0 transition-[grid-template-rows] duration-300 starting:grid-rows-[0fr]',
            isOpen ? 'grid-rows-[1fr]' : 'grid-rows-[0fr]',
          )}
        >
          <div className="flex min-h-0 flex-col overflow-hidden">
            <ToolList tools={tools} />
          </div>
        </div>
      )}
    </div>
  )
}

/**
 * Mounted only while the section is open or closing, so its state starts anew at each opening and
 * the category is then read from storage again.
 */
function ToolList({ tools }: { tools: readonly PluginEntry[] }) {
  // May be any string, also a category that has no tool at present. It is kept as it is: a stored
  // `security` falls back to the first category while permissions load, and takes hold once a tool
  // of that category may be seen.
  const [chosen, setChosen] = useState(() => readLocal(categoryKey) ?? 'work')
  /** Null until it is first needed. */
  const [isMarketOpen, setIsMarketOpen] = useState<boolean | null>(null)
  const { categories, active } = shownCategories(tools, chosen)
  // Null in other views, so no row is marked there even if a plugin is still set as the current
  // one.
  const current = useAppStore((state) => (state.view === 'plugin' ? state.currentPlugin : null))
  const choose = (category: PluginCategory) => {
    // The state changes the list now; the stored value is for the next mount.
    setChosen(category)
    writeLocal(categoryKey, category)
  }
  return (
    <div className="max-h-vh-45 min-h-0 overflow-y-auto px-2 pb-2">
      <div className="flex gap-0.5 pb-1">
        {categories.map((category) => {
          const Icon = toolCategoryIcons[category]
          return (
            <IconButton
              key={category}
              label={pluginCategoryLabels[category]}
              active={category === active}
              onClick={() => choose(category)}
              className="flex-1"
            >
              <Icon className="size-4!" />
            </IconButton>
          )
        })}
      </div>
      {tools.map(
        (tool) =>
          tool.category === active && (
            <SidebarRow
              key={tool.id}
              icon={tool.icon}
              label={tool.name}
              active={tool.id === current}
              pale={!isPluginAvailableOn(tool, hostPlatform)}
              beta={tool.beta}
              onClick={() => openTool(tool)}
              endElement={
                <ErrorBoundary fallback={null}>
                  <ToolMark tool={tool} />
                </ErrorBoundary>
              }
              scenarioTarget={`nav-${tool.id}`}
            />
          ),
      )}
      <button
        type="button"
        {...tooltip('플러그인 마켓 — 게시된 플러그인 설치')}
        onClick={() => setIsMarketOpen(true)}
        className="flex h-7.5 w-full items-center gap-2 rounded-6 px-2 text-left text-muted transition-colors hover:bg-hover narrow:h-11 narrow:text-title narrow:font-normal"
      >
        <Plus size={16} />
        플러그인 마켓
      </button>
      {isMarketOpen !== null && <PluginMarketDialog open={isMarketOpen} onClose={() => setIsMarketOpen(false)} />}
    </div>
  )
}

/** What stands after a tool's name: that this host can't run it, or its count. */
function ToolMark({ tool }: { tool: PluginEntry }) {
  // The same test makes the row pale and sends a click to the tool's page, so the three agree.
  if (!isPluginAvailableOn(tool, hostPlatform)) return <Monitor size={14} className="text-faint" aria-label="데스크톱 전용" />
  // For other tools this is `false`, which renders nothing. The badge reads the store itself, so a
  // new count does not render the whole list again.
  return tool.id === 'tasks' && <TasksBadge />
}
