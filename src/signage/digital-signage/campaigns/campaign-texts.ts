/*
 * Turns a campaign's status, times and target into the texts that its card shows.
 */
import { formatHm } from '~/foundation/dates/local-days'
import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { SignageCampaign } from '../records'

export const campaignStatusLabels: Record<SignageCampaign['status'], { label: string; tone: TagTone; isPale?: boolean }> = {
  active: { label: '진행중', tone: 'emerald' },
  scheduled: { label: '예정', tone: 'amber' },
  ended: { label: '종료', tone: 'slate' },
  disabled: { label: '중지', tone: 'slate', isPale: true },
}

/** "3/12 09:05" */
export function formatCampaignTime(time: string | null): string {
  if (!time) return '무기한'
  // Read in the viewer's time zone. Months count from 0, hence the 1 added below.
  const date = new Date(time)
  return `${date.getMonth() + 1}/${date.getDate()} ${formatHm(date)}`
}

export function targetText(
  { kind, tags, group_ids, display_ids }: SignageCampaign['target'],
  groups: { _id: string; name: string }[],
): string {
  if (kind === 'all') return '전체 디스플레이'
  if (kind === 'displays') return `${display_ids.length}개 화면 지정`
  if (kind === 'tags') return `태그: ${tags.map((tag) => `#${tag}`).join(', ') || '—'}`
  // A group that is not in the list reads as '?', so one known and one unknown group give '그룹: 로비,
  // ?'. No groups at all give '—'.
  return `그룹: ${group_ids.map((id) => groups.find(({ _id }) => _id === id)?.name ?? '?').join(', ') || '—'}`
}
