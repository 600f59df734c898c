/*
 * Lets the user find a project by text, year and progress, and passes the chosen code to
 * `onSelect`. The three filters make up one query, which `searchOnceSettled` sends after a short
 * wait. An answer brings the matching projects and also the facets from which the filter chips are
 * made. A pick does not close the dialog; that is left to the parent.
 */
import { Check, FolderKanban } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { pause } from '~/foundation/async/pacing/pause'
import { useLoad } from '~/foundation/async/use-load'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { FacetChips } from './FacetChips'
import { type Facet, fetchProjects } from './projects'

const settleMs = 200
/**
 * More matches than this are not listed, but the status line still gives their number: with 350 it
 * reads `200건 표시 / 전체 350건`.
 */
const mostShown = 200

async function searchOnceSettled(query: { search: string; year: string; progress_status: string }, overtaken: AbortSignal) {
  // Waiting before the request spares the server a search for each letter typed. The signal covers
  // this wait only; `fetchProjects` does not get it.
  await pause(settleMs, overtaken)
  return fetchProjects({ ...query, limit: mostShown })
}

interface ProjectSearchDialogProps {
  /** The code that the field holds. */
  current: string
  onClose(): void
  onSelect(code: string): void
}

export function ProjectSearchDialog({ current, onClose, onSelect }: ProjectSearchDialogProps) {
  const [search, setSearch] = useState('')
  const [year, setYear] = useState('')
  const [progress, setProgress] = useState('')
  const [years, setYears] = useState<Facet>([])
  const [progresses, setProgresses] = useState<Facet>([])
  const load = useLoad({ search, year, progress_status: progress }, searchOnceSettled, {
    keepPrevious: true,
    // A search that finds nothing must not take away the chips that lead out of it.
    onLoaded({ facets }) {
      // Each facet is judged by itself, so the years can be renewed while the progress chips stay
      // from an earlier answer.
      if (facets.years.length > 0) setYears(facets.years)
      if (facets.progress_statuses.length > 0) setProgresses(facets.progress_statuses)
    },
  })
  const { data, isLoading, error } = load
  const projects = data?.projects ?? []

  // The text for no matches needs a finished load without an error, since an empty list during a
  // search or after a failure does not mean that nothing matches.
  return (
    <Modal open fromTop size="lg" icon={<FolderKanban size={18} />} title="프로젝트 선택" onClose={onClose}>
      <div className="grid grid-cols-1 gap-2">
        <SearchField autoFocus placeholder="코드 · 프로젝트명 · PM · 담당자 · 고객" value={search} onSearch={setSearch} />
        <FacetChips label="연도" suffix="년" options={years} active={year} onPick={setYear} />
        <FacetChips label="진행" options={progresses} active={progress} onPick={setProgress} />
        <p role="status" className="text-muted text-small">
          {isLoading ? '검색 중…' : `${projects.length}건 표시 / 전체 ${data?.total ?? 0}건`}
        </p>
        <LoadFailure load={load} />
        <div className="-mx-5 max-h-80 overflow-y-auto narrow:-mx-4">
          {projects.map(({ project_code, name, progress_status, pm }) => (
            <ListRow
              key={project_code}
              twoLines
              active={project_code === current}
              title={name || '(이름 없음)'}
              metaElements={[[project_code, progress_status, pm && `PM ${pm}`].filter(Boolean).join(' · ')]}
              endElement={project_code === current && <Check size={16} strokeWidth={2.5} className="text-accent" />}
              onClick={() => onSelect(project_code)}
            />
          ))}
          {!isLoading && error === undefined && projects.length === 0 && (
            <p className="py-8 text-center text-muted">조건에 맞는 프로젝트가 없습니다</p>
          )}
        </div>
      </div>
    </Modal>
  )
}
