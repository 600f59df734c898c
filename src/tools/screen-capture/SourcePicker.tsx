/*
 * Lists screens or windows with thumbnail and name, and hands the clicked one to onPick. It
 * neither loads nor filters: the sources arrive narrowed down to one type, which only decides the
 * heading here. What follows a pick or a close is up to the parent.
 */
import { X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { useEscape } from '~/foundation/kit/layers/keys'
import type { CaptureSource } from '~/platform/bridge/namespaces/desktop/capture'

interface SourcePickerProps {
  type: CaptureSource['type']
  /**
   * The state at the moment the picker was opened. Windows that open or close afterwards don't
   * change it.
   */
  sources: readonly CaptureSource[]
  /**
   * Disables the sources while a capture runs, but not closing. A capture that is under way then
   * still ends in its preview.
   */
  busy: boolean
  onPick(source: CaptureSource): void
  onClose(): void
}

export function SourcePicker({ type, sources, busy, onPick, onClose }: SourcePickerProps) {
  // Does the same as the close button, for as long as the picker is mounted.
  useEscape(true, onClose)
  return (
    <>
      <header className="flex items-center justify-between">
        <h2 className="text-ink text-title">{type === 'screen' ? '디스플레이 선택' : '윈도우 선택'}</h2>
        <Button variant="plain" icon={<X size={14} />} onClick={onClose}>
          닫기
        </Button>
      </header>
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(220px,1fr))] gap-3">
        {sources.map((source) => (
          <li key={source.id}>
            <button
              type="button"
              disabled={busy}
              onClick={() => onPick(source)}
              className="w-full overflow-hidden rounded-8 border border-line-strong text-left transition-colors enabled:hover:bg-hover disabled:opacity-50"
            >
              <img src={source.thumbnail} alt="" className="aspect-16/10 w-full bg-sunken object-contain" />
              <span title={source.name} className="block truncate border-line border-t px-2.5 py-2 text-ink">
                {source.name}
              </span>
            </button>
          </li>
        ))}
      </ul>
    </>
  )
}
