/*
 * Offers the capture sources as a grid of tiles that act as one radio group. The parent owns both
 * the list and the selected id, and a tile reports a pick by the id of its source. While the load
 * is under way a spinner stands in for the grid; an empty list gives a text with a button that
 * loads again.
 */
import { AppWindow, Monitor } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'

interface SourceChoiceProps {
  /**
   * Steers the waiting state and the reload. Its data is not read here, hence `unknown`; what is
   * drawn comes from `sources`.
   */
  load: Load<unknown>
  sources: CaptureSource[]
  /**
   * Undefined when there is nothing to select; no tile is checked then.
   */
  selected: string | undefined
  onSelect(id: string): void
}

/** The screens and windows of this machine, each with a small picture. */
export function SourceChoice({ load, sources, selected, onSelect }: SourceChoiceProps) {
  // As high as the text for an empty list, so the layout does not jump when loading finds nothing.
  const loading = (
    <p role="status" className="flex h-32 items-center justify-center gap-2 text-muted">
      <Spinner /> 소스 불러오는 중…
    </p>
  )
  return (
    <Loaded load={load} placeholder={loading}>
      {() =>
        sources.length === 0 ? (
          <p className="flex h-32 flex-col items-center justify-center gap-3 text-muted">
            공유할 화면이나 창이 없습니다.
            <Button size="small" onClick={() => void load.reload()}>
              다시 시도
            </Button>
          </p>
        ) : (
          <div role="radiogroup" aria-label="공유할 화면 / 창" className="grid grid-cols-2 gap-3">
            {sources.map((source) => (
              <SourceTile key={source.id} source={source} isSelected={source.id === selected} onSelect={() => onSelect(source.id)} />
            ))}
          </div>
        )
      }
    </Loaded>
  )
}

interface SourceTileProps {
  source: CaptureSource
  isSelected: boolean
  onSelect(): void
}

/**
 * The radio input is hidden from view but still takes focus and arrow keys, and the label around
 * it makes the whole tile clickable. The shared input name is what joins the tiles into one group.
 */
function SourceTile({ source: { name, type, thumbnail }, isSelected, onSelect }: SourceTileProps) {
  // Whatever is not a screen gets the window icon.
  const Icon = type === 'screen' ? Monitor : AppWindow
  return (
    <label className="relative min-w-0 cursor-pointer rounded-8 border border-line-strong bg-sheet p-1.5 outline-accent transition-colors hover:bg-hover has-checked:border-indigo-500 has-checked:bg-accent-row has-checked:text-accent-ink has-checked:ring-1 has-checked:ring-indigo-500 has-focus-visible:outline-2 has-focus-visible:outline-offset-2">
      <input type="radio" name="source" checked={isSelected} onChange={onSelect} className="sr-only" />
      <img src={thumbnail} alt="" className="aspect-video w-full rounded-6 bg-black object-contain" />
      <span className="mt-1.5 flex items-center gap-1.5 px-0.5 text-small">
        <Icon size={14} aria-hidden="true" />
        <span className="truncate">{name}</span>
      </span>
    </label>
  )
}
