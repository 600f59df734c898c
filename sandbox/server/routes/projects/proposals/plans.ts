/*
 * Twenty fixed sales proposals are written as short rows and expanded once, at load, into
 * `proposalPlans`. A row's position gives its code, and the code usually gives its channel slug,
 * so records seeded from these plans and the channels made here agree on the slug.
 * `addProposalChannels` then gives a company one public channel for each plan that has a slug and
 * no channel yet.
 */
import type { ProposalLifecycle, ProposalStage } from '~/platform/bridge/tool-records/proposals'
import type { Company } from '../../../../people/types'
import { dayMs } from '../../../company/seoul-time'
import { proposalCode } from './records'

const [chaewon, yujin, jiwoo, haneul, harin, seoyeon] = [
  'chaewon.lim',
  'yujin.jung',
  'jiwoo.han',
  'haneul.ryu',
  'harin.park',
  'seoyeon.kim',
] as const

/**
 * An empty `client` or `pm` means there is none so far, and 0 `millions` means no amount is known.
 * `daysOld` counts back from the moment of seeding, so the proposals keep their age whenever the
 * sandbox starts.
 */
type Row = [name: string, client: string, ProposalLifecycle, ProposalStage, millions: number, owner: string, pm: string, daysOld: number]

/** The oldest first. */
const rows: Row[] = [
  ['온담호텔 여수 로비 미디어월', '온담호텔', 'active', 'won', 240, chaewon, jiwoo, 190],
  ['부평 터미널 운행 안내 화면', '푸른길교통', 'proposal', 'lost', 96, yujin, harin, 170],
  ['새솔병원 검진센터 대기 안내', '새솔병원', 'active', 'won', 78, yujin, haneul, 150],
  ['다온백화점 광주점 층별 안내', '다온백화점', 'proposal', 'lost', 132, chaewon, jiwoo, 130],
  ['청주 누리도서관 좌석 현황판', '누리도서관재단', 'proposal', 'won', 41, yujin, haneul, 110],
  ['별마루과학관 천체관 돔 영상', '별마루과학관', 'pending', 'won', 385, chaewon, seoyeon, 95],
  ['망원 선착장 실외 화면 증설', '한강나루운영', 'pending', 'negotiating', 64, harin, harin, 80],
  ['모노하우스 판교점 쇼윈도', '모노하우스', 'proposal', 'negotiating', 118, chaewon, jiwoo, 72],
  ['부산 전시관 야외 광장 미디어 폴', '부산해양전시관', 'proposal', 'negotiating', 520, chaewon, jiwoo, 66],
  ['송도 환승센터 길찾기 키오스크', '푸른길교통', 'pending', 'won', 156, yujin, haneul, 60],
  ['강릉 어린이관 체험 콘텐츠', '강릉 바다박물관', 'proposal', 'proposing', 88, haneul, haneul, 52],
  ['다온백화점 식품관 메뉴 보드', '다온백화점', 'proposal', 'proposing', 57, yujin, '', 45],
  ['온담호텔 경주 연회장 안내', '온담호텔', 'proposal', 'negotiating', 73, yujin, seoyeon, 39],
  ['새솔병원 어린이병동 벽화 영상', '새솔병원', 'proposal', 'proposing', 49, seoyeon, seoyeon, 31],
  ['세종 누리도서관 로비 아카이브', '누리도서관재단', 'proposal', 'lead', 110, chaewon, '', 26],
  ['제주 공항 라운지 제안', '제주 공항 라운지', 'proposal', 'proposing', 180, chaewon, jiwoo, 21],
  ['모노하우스 본사 회의실 예약 화면', '모노하우스', 'proposal', 'lead', 24, yujin, '', 14],
  ['별마루과학관 체험동 유지보수', '별마루과학관', 'proposal', 'proposing', 36, harin, harin, 9],
  ['여의도 선착장 야간 연출', '한강나루운영', 'proposal', 'lead', 0, yujin, '', 5],
  ['지역 축제 임시 안내 화면 문의', '', 'proposal', 'lead', 0, chaewon, '', 2],
]

/** The lounge's channel is one of the company's own, with its talk; an inquiry without a client has none yet. */
function channelOf(code: string, client: string): string | null {
  if (!client) return null
  // Apart from the lounge, the slug follows the code: the first row gets proposal-P1001.
  return client === '제주 공항 라운지' ? 'proposal-jeju-lounge' : `proposal-${code}`
}

/**
 * Codes run from P1001 to P1020 in row order. A row put in the middle shifts the code and slug of
 * every row below it, so a new proposal belongs at the end, where the youngest stand.
 */
export const proposalPlans = rows.map(([name, client, lifecycle, stage, millions, owner, pm, daysOld], place) => {
  const code = proposalCode(place)
  return { code, slug: channelOf(code, client), name, client, lifecycle, stage, amount: millions * 1_000_000, owner, pm, daysOld }
})

export type ProposalPlan = (typeof proposalPlans)[number]

export function addProposalChannels({ channels }: Company, now: number): void {
  for (const [place, { slug, name, client, owner, daysOld }] of proposalPlans.entries()) {
    // The lounge's own channel keeps its content because its slug is already taken. For the same
    // reason a second call on the same company adds nothing.
    if (!slug || channels.some((channel) => channel.slug === slug)) continue
    const createdAt = now - daysOld * dayMs
    // The owner is the first and only member, joined at creation. `sortOrder` starts at 100 and
    // follows the row, from 100 to 119 at most.
    channels.push({
      slug,
      name,
      description: `${client} 제안`,
      kind: 'proposal',
      visibility: 'public',
      historyVisibility: 'full',
      tags: [],
      createdBy: owner,
      createdAt,
      defaultSubscribe: false,
      defaultPriority: 'normal',
      members: new Map([[owner, { joinedAt: createdAt, lastReadAt: createdAt, sortOrder: 100 + place }]]),
    })
  }
}
