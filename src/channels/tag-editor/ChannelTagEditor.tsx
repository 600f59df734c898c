import { Plus, Tag as TagIcon, X } from 'lucide-react'
import { type FocusEvent, type KeyboardEvent, useRef, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { colorForKey } from '~/foundation/kit/marks/key-color'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { maxTags, saveTags, suggestTags } from './channel-tags'

interface ChannelTagEditorProps {
  slug: string
  /** The channel's present ones. */
  tags: string[]
}

/** By its tags a channel is grouped in the sidebar and found by search. */
export function ChannelTagEditor({ slug, tags }: ChannelTagEditorProps) {
  const channels = useAppStore((state) => state.channels)
  const [draft, setDraft] = useState('')
  const [isSaving, setSaving] = useState(false)
  const [isFocused, setFocused] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  const suggestions = isFocused ? suggestTags(channels, tags, draft) : []

  const save = async (next: string[]) => {
    setSaving(true)
    try {
      await saveTags(slug, next)
    } catch (failure) {
      toast(errorMessage(failure, '태그 저장 실패'), 'error')
    }
    setSaving(false)
  }
  const add = (text: string) => {
    const tag = text.trim()
    const isNew = tag !== '' && !tags.includes(tag)
    if (isNew && tags.length >= maxTags) {
      toast(`태그는 최대 ${maxTags}개까지`, 'warn')
      return
    }
    setDraft('')
    if (isNew) void save([...tags, tag])
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing || isSaving) return
    if (event.key === 'Enter') add(draft)
    if (event.key === 'Backspace' && !draft && tags.length > 0) void save(tags.slice(0, -1))
  }
  const onBlur = (event: FocusEvent) => {
    if (!event.currentTarget.contains(event.relatedTarget)) setFocused(false)
  }
  return (
    <fieldset aria-label="태그" className="mt-4 min-w-0" onFocus={() => setFocused(true)} onBlur={onBlur}>
      <p className="mb-1.5 flex items-center gap-1.5 font-medium text-small text-soft">
        <TagIcon size={14} className="text-faint" />
        태그
        <span className="font-normal text-muted">채널 분류 · 태그별 보기</span>
      </p>
      {/* biome-ignore lint/a11y: a press beside the chips is one on the field; the keyboard has the field itself */}
      <div className="field h-auto! min-h-8 cursor-text flex-wrap gap-1 p-1" onClick={() => field.current?.focus()}>
        {tags.map((tag) => (
          <TagChip key={tag} tag={tag} disabled={isSaving} onRemove={() => void save(tags.filter((other) => other !== tag))} />
        ))}
        <input
          ref={field}
          aria-label="태그"
          placeholder={tags.length > 0 ? '태그 추가…' : '회사·프로젝트 등 태그 입력'}
          autoComplete="off"
          value={draft}
          // Not disabled while tags are saved: that would take the focus from it.
          readOnly={isSaving}
          onChange={(event) => setDraft(event.target.value)}
          onKeyDown={onKeyDown}
          className="h-6 min-w-24 flex-1 bg-transparent px-1.5 outline-none narrow:h-9"
        />
      </div>
      {suggestions.length > 0 && (
        <div className="mt-1.5 flex flex-wrap gap-1">
          {suggestions.map((tag) => (
            <button
              key={tag}
              type="button"
              disabled={isSaving}
              // The focus stays in the field.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => add(tag)}
              className={classes(chipLook(tag), 'pr-2 transition-[filter] enabled:hover:brightness-96')}
            >
              <Plus size={12} strokeWidth={2} />
              {tag}
            </button>
          ))}
        </div>
      )}
    </fieldset>
  )
}

function chipLook(tag: string): string {
  const { bg, text, border } = colorForKey(tag)
  return classes('inline-flex h-6 max-w-full items-center gap-1.5 rounded-4 border pl-1.5 text-small narrow:h-9', bg, text, border)
}

function TagChip({ tag, disabled, onRemove }: { tag: string; disabled: boolean; onRemove(): void }) {
  return (
    <span className={chipLook(tag)}>
      <span className={classes('size-1.5 shrink-0 rounded-full', colorForKey(tag).dot)} />
      <span className="truncate">{tag}</span>
      <button
        type="button"
        aria-label={`${tag} 제거`}
        disabled={disabled}
        onClick={onRemove}
        className="grid size-5 shrink-0 place-items-center rounded-4 hover:bg-hover narrow:size-8"
      >
        <X size={12} strokeWidth={2} />
      </button>
    </span>
  )
}
