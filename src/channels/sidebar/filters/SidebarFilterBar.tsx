import { LayoutList, MailOpen, Search, Tag, Tags, X } from 'lucide-react'
import { useRef } from 'react'
import { useStoredFlag } from '~/channels/sidebar/preferences/stored-flag'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { toggled } from '~/foundation/kit/choices/toggled'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { SidebarFilter } from './listed-channels'
import { TagFilterRow } from './TagFilterRow'
import type { TagFacet } from './tags'

export type SidebarViewMode = 'sections' | 'tags'

const viewModes = [
  { key: 'sections', label: '섹션별 보기', icon: <LayoutList size={14} /> },
  { key: 'tags', label: '태그별 보기', icon: <Tags size={14} /> },
] as const

interface SidebarFilterBarProps {
  filter: SidebarFilter
  onChange(change: Partial<SidebarFilter>): void
  facets: readonly TagFacet[]
  mode: SidebarViewMode
  onChangeMode(mode: SidebarViewMode): void
}

/** Narrows the channels below it by text, tag and news, and chooses how they are grouped. */
export function SidebarFilterBar({ filter, onChange, facets, mode, onChangeMode }: SidebarFilterBarProps) {
  const t = useT()
  const field = useRef<HTMLInputElement>(null)
  const [isTagRowShown, showTagRow] = useStoredFlag('sidebar.tag-filter-on')
  const { text, tags, unreadOnly } = filter
  const toggleTag = (tag: string) => onChange({ tags: toggled(tags, tag) })
  const clearText = () => {
    onChange({ text: '' })
    field.current?.focus()
  }
  return (
    <div className="shrink-0 space-y-1.5 px-3 pt-1.5 pb-2 narrow:px-4">
      {/* A word that is searched for is read whole: where the buttons would take its room, they stand below meanwhile. */}
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <TextField
          ref={field}
          data-scenario-target="channel-search"
          onFrame
          placeholder={t(facets.length > 0 ? 'sidebar.searchPlaceholderShort' : 'sidebar.searchPlaceholder')}
          aria-label={t('sidebar.searchPlaceholder')}
          startElement={<Search size={14} />}
          endElement={
            text && (
              <IconButton label={t('archived.clearSearch')} size="small" onClick={clearText}>
                <X />
              </IconButton>
            )
          }
          value={text}
          onChange={(event) => onChange({ text: event.target.value })}
          onKeyDown={(event) => {
            if (!consumeEscape(event)) return
            onChange({ text: '' })
            event.currentTarget.blur()
          }}
          className={classes('min-w-0', text ? 'flex-[999_1_9.5rem]' : 'flex-1')}
        />
        <div className={classes('flex items-center gap-1', text && 'grow')}>
          <IconButton
            label={unreadOnly ? '모든 채널 보기' : '미읽음 채널만 보기'}
            size="small"
            active={unreadOnly}
            onClick={() => onChange({ unreadOnly: !unreadOnly })}
          >
            <MailOpen />
          </IconButton>
          {facets.length > 0 && (
            <>
              <IconButton
                label={isTagRowShown ? '태그 필터 숨기기' : '태그 필터 보기'}
                size="small"
                active={isTagRowShown}
                onClick={() => showTagRow(!isTagRowShown)}
              >
                <Tag />
                {!isTagRowShown && <CountPill count={tags.length} onIcon />}
              </IconButton>
              <SegmentedTabs
                items={viewModes}
                selected={mode}
                onSelect={onChangeMode}
                iconsOnly
                label="채널 묶기"
                className="ml-auto bg-hover!"
              />
            </>
          )}
        </div>
      </div>
      {unreadOnly && (
        <button
          type="button"
          onClick={() => onChange({ unreadOnly: false })}
          className="flex h-7 w-full items-center justify-between rounded-6 bg-accent-tint px-2 text-accent-ink text-small narrow:h-10"
        >
          미읽음 채널만 표시 중<span className="font-semibold">해제</span>
        </button>
      )}
      {facets.length > 0 && isTagRowShown && (
        <TagFilterRow facets={facets} selected={tags} onToggle={toggleTag} onClear={() => onChange({ tags: [] })} />
      )}
    </div>
  )
}
