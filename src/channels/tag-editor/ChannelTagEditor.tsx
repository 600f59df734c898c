import { Tag as TagIcon } from 'lucide-react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { useAction } from '~/foundation/async/use-action'
import { TagField } from '~/foundation/kit/fields/TagField'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { maxTags, saveTags, suggestTags } from './channel-tags'

interface ChannelTagEditorProps {
  slug: string
  /** The channel's present ones. */
  tags: string[]
}

// What was entered last is saved when the panel closes, maybe while the save before is under way.
const inTurn = createTurns()

/** By its tags a channel is grouped in the sidebar and found by search. */
export function ChannelTagEditor({ slug, tags }: ChannelTagEditorProps) {
  const channels = useAppStore((state) => state.channels)
  const { run: save, isBusy: isSaving } = useAction((next: string[]) => inTurn(() => saveTags(slug, tags, next)), {
    errorText: (failure) => errorMessage(failure, '태그 저장 실패'),
    overlapping: true,
  })
  return (
    <fieldset aria-label="태그" className="mt-4 min-w-0">
      <p className="mb-1.5 flex items-center gap-1.5 font-medium text-small text-soft">
        <TagIcon size={14} className="text-faint" />
        태그
        <span className="font-normal text-muted">채널 분류 · 태그별 보기</span>
      </p>
      <TagField
        aria-label="태그"
        placeholder={tags.length > 0 ? '태그 추가…' : '회사·프로젝트 등 태그 입력'}
        enterOnly
        colored
        value={tags}
        busy={isSaving}
        maxTags={maxTags}
        suggest={(typed) => suggestTags(channels, tags, typed)}
        onTooMany={() => toast(`태그는 최대 ${maxTags}개까지`, 'warn')}
        onChange={save}
      />
    </fieldset>
  )
}
