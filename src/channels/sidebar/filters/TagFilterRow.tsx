import { ChevronDown, ChevronUp, Tag } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { Popover } from '~/foundation/kit/popups/Popover'
import { chipLook, TagChip } from './TagChip'
import type { TagFacet } from './tags'

interface TagFilterRowProps {
  facets: readonly TagFacet[]
  selected: readonly string[]
  onToggle(tag: string): void
  onClear(): void
}

/** The tags on one line, as many as fit, and all of them in a box below. */
export function TagFilterRow({ facets, selected, onToggle, onClear }: TagFilterRowProps) {
  const [button, setButton] = useState<Element | null>(null)
  const isSelected = ({ tag }: TagFacet) => selected.includes(tag)
  const chip = (facet: TagFacet) => <TagChip key={facet.tag} {...facet} active={isSelected(facet)} onClick={() => onToggle(facet.tag)} />
  const label = button ? '태그 접기' : '태그 모두 보기'
  return (
    <div className="flex items-center gap-1">
      <div className="flex min-w-0 flex-1 gap-1 overflow-hidden">
        <button type="button" aria-pressed={!selected.length} onClick={onClear} className={chipLook(!selected.length)}>
          전체
        </button>
        {[...facets.filter(isSelected), ...facets.filter((facet) => !isSelected(facet))].map(chip)}
      </div>
      <IconButton
        label={label}
        size="small"
        aria-expanded={button !== null}
        onClick={(event) => setButton(button ? null : event.currentTarget)}
      >
        {button ? <ChevronUp /> : <ChevronDown />}
        {!button && <CountPill count={selected.length} onIcon />}
      </IconButton>
      {button && (
        <Popover anchor={button} onClose={() => setButton(null)} placement="bottom-end" label="태그로 필터" className="w-58 p-2 narrow:p-4">
          <div className="flex h-7 items-center gap-1.5 px-1 font-semibold text-small text-soft">
            <Tag size={14} />
            태그로 필터
            {selected.length > 0 && (
              <button type="button" onClick={onClear} className="ml-auto text-accent-ink hover:underline">
                초기화 ({selected.length})
              </button>
            )}
          </div>
          <div className="mt-1 flex max-h-60 flex-wrap gap-1 overflow-y-auto p-0.5">{facets.map(chip)}</div>
        </Popover>
      )}
    </div>
  )
}
