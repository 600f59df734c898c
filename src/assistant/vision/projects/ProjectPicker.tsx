/*
 * Shows the chosen project on a button with its done/total count, and opens a menu to switch to
 * another one, unfold the archived ones or start a new one. The selection and the counts belong to
 * the parent and come in as props; local state holds just the menu's anchor and the archived
 * switch. A choice closes the menu and then reports the id, so the button's text changes once the
 * parent passes the new id back.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { useState } from 'react'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { MenuItem, MenuPanel, MenuSeparator } from '~/foundation/kit/popups/Menu'
import { entryOf } from '~/foundation/store/entry-of'
import { projectColor } from '../data/project-colors'
import type { VisionProject } from '../data/records'
import { ProjectPickerRow } from './ProjectPickerRow'
import type { ProjectCounts } from './project-counts'

interface ProjectPickerProps {
  projects: readonly VisionProject[]
  selectedId: string | undefined
  countsByProject: Readonly<Record<string, ProjectCounts>>
  onSelect(projectId: string): void
  onCreateNew(): void
}

/**
 * Stands in for a project that has no entry in the counts, which is how countByProject leaves one
 * without items; the button then reads 0/0.
 */
const noItems: ProjectCounts = { total: 0, done: 0 }

/** Names the project that is shown, and opens the list of all. */
export function ProjectPicker({ projects, selectedId, countsByProject, onSelect, onCreateNew }: ProjectPickerProps) {
  // Doubles as the open flag: null means closed, an element means open and is the button that
  // MenuPanel gets as its anchor.
  const [anchor, setAnchor] = useState<Element | null>(null)
  // Held here and not inside the menu, so an unfolded archive is still unfolded when the menu is
  // closed and opened again.
  const [showsArchived, setShowsArchived] = useState(false)
  const close = () => setAnchor(null)

  // Searches the archived projects too, so an archived selection keeps its name on the button. An
  // id that matches nothing gives undefined, and the button shows its prompt instead.
  const selected = projects.find(({ id }) => id === selectedId)
  const active = projects.filter(({ archived }) => !archived)
  const archived = projects.filter(({ archived }) => archived)
  const countsOf = ({ id }: VisionProject) => entryOf(countsByProject, id) ?? noItems
  const rows = (shown: VisionProject[]) =>
    shown.map((project) => (
      <ProjectPickerRow
        key={project.id}
        project={project}
        counts={countsOf(project)}
        selected={project.id === selectedId}
        onChoose={() => {
          close()
          onSelect(project.id)
        }}
      />
    ))

  return (
    <>
      <button
        type="button"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
        className="flex h-7.5 min-w-0 max-w-80 items-center gap-2 rounded-6 px-2 transition-colors hover:bg-hover active:bg-press aria-expanded:bg-press"
      >
        {selected ? (
          <>
            <StatusDot tone={projectColor(selected)} />
            <span className="truncate text-ink text-title">{selected.name}</span>
            <span className="shrink-0 text-muted text-small tabular-nums">
              {countsOf(selected).done}/{countsOf(selected).total}
            </span>
          </>
        ) : (
          <span className="text-soft">프로젝트 선택</span>
        )}
        <ChevronDown size={14} className="shrink-0 text-faint" />
      </button>
      {anchor && (
        <MenuPanel anchor={anchor} label="프로젝트" className="w-85" onClose={close}>
          {active.length ? rows(active) : <p className="px-2.5 py-2 text-muted">활성 프로젝트 없음</p>}
          {archived.length > 0 && (
            <>
              <MenuSeparator />
              <MenuItem
                label={`보관된 ${archived.length}개 ${showsArchived ? '숨기기' : '보기'}`}
                onClick={() => setShowsArchived(!showsArchived)}
              />
              {showsArchived && rows(archived)}
            </>
          )}
          <MenuSeparator />
          <MenuItem
            label="새 프로젝트"
            icon={<Plus />}
            onClick={() => {
              close()
              onCreateNew()
            }}
          />
        </MenuPanel>
      )}
    </>
  )
}
