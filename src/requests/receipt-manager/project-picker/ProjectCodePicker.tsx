/*
 * A form field that holds a project's code and shows the project's name beside it. Pressing it
 * opens the search dialog, and the cross clears the code. The parent owns the code; only whether
 * the dialog is open is kept here.
 */
import { FolderKanban, X } from 'lucide-react'
import { useId, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ProjectSearchDialog } from './ProjectSearchDialog'
import { findProjectByCode } from './projects'

interface ProjectCodePickerProps {
  /** A project's code, or empty. */
  value: string
  onChange(code: string): void
  placeholder?: string
  /** For a label. */
  id?: string
}

export function ProjectCodePicker({ value, onChange, placeholder = '프로젝트 선택', id }: ProjectCodePickerProps) {
  const [isSearching, setSearching] = useState(false)
  // The parent knows just the code, so the name is looked up. Until it has come, or when no
  // project has exactly this code, the code stands alone.
  const name = useLoad(value || null, findProjectByCode).data?.name
  // An outside label replaces the button's own text as its accessible name, so the chosen project
  // is tied on as a description. Without an `id` the text itself is the name.
  const valueId = useId()
  return (
    <div className="field min-w-0 gap-0 px-0">
      <button
        id={id}
        type="button"
        title={name}
        aria-haspopup="dialog"
        aria-describedby={id && valueId}
        onClick={() => setSearching(true)}
        className="flex h-full min-w-0 flex-1 items-center gap-2 px-2.5 text-left outline-none"
      >
        <FolderKanban size={14} className="shrink-0 text-muted" />
        <span id={valueId} className={value ? 'truncate' : 'truncate text-muted'}>
          <b className="font-semibold">{value}</b> {value ? name : placeholder}
        </span>
      </button>
      {value && (
        <IconButton label="프로젝트 지우기" size="small" className="mr-1" onClick={() => onChange('')}>
          <X />
        </IconButton>
      )}
      {isSearching && (
        <ProjectSearchDialog
          current={value}
          onClose={() => setSearching(false)}
          onSelect={(code) => {
            onChange(code)
            setSearching(false)
          }}
        />
      )}
    </div>
  )
}
