/*
 * Draws one campaign as a card, with its status, priority, content, target and period. The
 * campaign holds only ids of its playlist and groups, so their names are looked up in the lists
 * passed along with it. The card changes nothing itself: editing and deleting are left to the
 * callbacks.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SignageCampaign } from '../records'
import { campaignStatusLabels, formatCampaignTime, targetText } from './campaign-texts'
import type { CampaignsData } from './load-campaigns'

interface CampaignCardProps {
  campaign: SignageCampaign
  /**
   * Just the lists needed to turn ids into names; the displays are not among them, as chosen
   * screens are only counted.
   */
  data: Pick<CampaignsData, 'playlists' | 'groups'>
  onEdit(): void
  onDelete(): void
}

export function CampaignCard({ campaign, data, onEdit, onDelete }: CampaignCardProps) {
  const { name, playlist_id, target, start_at, end_at, priority } = campaign
  // The status comes with the campaign and is not worked out here from the dates or from
  // `enabled`. A playlist id that is not in the list reads as '(편성 없음)' below.
  const status = campaignStatusLabels[campaign.status]
  return (
    <article aria-label={name} className="rounded-8 border border-line py-2 pr-2 pl-4">
      <div className="flex items-center gap-2">
        <h3 {...tooltip(name)} className="truncate font-semibold text-ink">
          {name}
        </h3>
        <Tag tone={status.tone} className={status.isPale ? 'bg-slate-50! text-muted!' : undefined}>
          {status.label}
        </Tag>
        <span className="shrink-0 text-muted text-small">우선순위 {priority}</span>
        <span className="ml-auto flex shrink-0">
          <IconButton label="편집" onClick={onEdit}>
            <Pencil />
          </IconButton>
          <IconButton label="삭제" onClick={onDelete}>
            <Trash2 />
          </IconButton>
        </span>
      </div>
      <dl className="grid grid-cols-3 gap-4 pr-2 pb-1.5 narrow:grid-cols-1 narrow:gap-1">
        <Fact label="콘텐츠" text={data.playlists.find(({ _id }) => _id === playlist_id)?.name ?? '(편성 없음)'} />
        <Fact label="타겟" text={targetText(target, data.groups)} />
        <Fact label="기간" text={`${formatCampaignTime(start_at)} ~ ${formatCampaignTime(end_at)}`} />
      </dl>
    </article>
  )
}

/**
 * A label with its value on one line. A long value is cut off, so the tooltip carries the whole
 * text.
 */
function Fact({ label, text }: { label: string; text: string }) {
  return (
    <div className="min-w-0">
      <dt className="text-muted text-small">{label}</dt>
      <dd {...tooltip(text)} className="truncate">
        {text}
      </dd>
    </div>
  )
}
