import { momentFromField, momentToField } from '~/foundation/dates/local-days'
import { mergeFields } from '~/foundation/edits/merge'
import type { CampaignBody, SignageCampaign, SignageTargetKind } from '../records'

/** A campaign as it is being edited. The choices of every kind of target are kept, so that changing it to and fro loses none. */
export interface CampaignDraft {
  name: string
  playlistId: string
  kind: SignageTargetKind
  tags: string[]
  groupIds: string[]
  displayIds: string[]
  /** Local time as "2026-03-12T15:00"; empty for none. */
  start: string
  end: string
  priority: number | null
  enabled: boolean
}

const usualPriority = 100

export function draftOf(campaign: SignageCampaign | undefined, firstPlaylistId = ''): CampaignDraft {
  const target = campaign?.target
  return {
    name: campaign?.name ?? '',
    playlistId: campaign?.playlist_id ?? firstPlaylistId,
    kind: target?.kind ?? 'all',
    tags: target?.tags ?? [],
    groupIds: target?.group_ids ?? [],
    displayIds: target?.display_ids ?? [],
    start: momentToField(campaign?.start_at ?? null),
    end: momentToField(campaign?.end_at ?? null),
    priority: campaign?.priority ?? usualPriority,
    enabled: campaign?.enabled ?? true,
  }
}

/** What still keeps the draft from being saved; the server judges the rest. */
export function missingIn({ name, playlistId }: CampaignDraft): string | undefined {
  if (!name.trim()) return '이름을 입력하세요'
  return playlistId ? undefined : '콘텐츠(플레이리스트)를 선택하세요'
}

export const bodyOf = ({ kind, ...draft }: CampaignDraft): CampaignBody => ({
  name: draft.name.trim(),
  playlist_id: draft.playlistId,
  target: {
    kind,
    tags: kind === 'tags' ? draft.tags : [],
    group_ids: kind === 'groups' ? draft.groupIds : [],
    display_ids: kind === 'displays' ? draft.displayIds : [],
  },
  start_at: momentFromField(draft.start),
  end_at: momentFromField(draft.end),
  priority: draft.priority || usualPriority,
  enabled: draft.enabled,
})

/** The newest campaign with what was changed here. Choices of the same kind of target are put together. */
export function mergeCampaign(opened: SignageCampaign, draft: CampaignDraft, { _id, status, ...newest }: SignageCampaign): CampaignBody {
  const [before, edited] = [bodyOf(draftOf(opened)), bodyOf(draft)]
  const merged = mergeFields(before, edited, newest)
  const isSameKind = edited.target.kind === newest.target.kind
  return isSameKind ? { ...merged, target: mergeFields(before.target, edited.target, newest.target) } : merged
}
