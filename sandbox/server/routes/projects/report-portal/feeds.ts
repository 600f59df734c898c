/*
 * Two gantt feeds in the form an outside scheduling tool would send, keyed by the token that opens
 * them. Task dates are day offsets from `now`, so the schedules are always in progress when the
 * sandbox starts.
 */
import { dayMs, seoulDay } from '../../../company/seoul-time'

export const feedPath = '/api/integrations/gantt/v1'

/** The first feed is connected from the start; the second waits for an administrator. */
export const feedTokens = { seongsu: 'seongsu-feed-token', busan: 'busan-feed-token' }

/** By their tokens. */
export function seedFeeds(now: number): Map<string, { project: unknown; tasks: unknown[] }> {
  // Offsets are whole days, negative for the past, and `start` and `end` become Seoul dates. Equal
  // offsets, as for the milestones, give a single day.
  const task = (id: string, title: string, from: number, to: number, more: object) => ({
    id,
    title,
    start: seoulDay(now + from * dayMs),
    end: seoulDay(now + to * dayMs),
    ...more,
  })
  const feed = (title: string, ...tasks: unknown[]) => ({ project: { title, timezone: 'Asia/Seoul' }, tasks })
  // `parent` and `after` name ids within the same feed. The offsets respect them: the walls end at
  // -18 and the power work starts at -17, so moving one task means moving those after it.
  return new Map([
    [
      feedTokens.seongsu,
      feed(
        '성수 매장 시공',
        task('all', '성수 매장 시공', -40, 24, { progress: 60, status: 'active' }),
        task('walls', '내부 철거와 벽체', -40, -18, { progress: 100, status: 'done', parent: 'all', assignee: '한빛건설' }),
        task('power', '전기 증설', -17, 6, { progress: 55, status: 'blocked', parent: 'all', assignee: '새길전기', after: ['walls'] }),
        task('finish', '바닥과 도장 마감', 7, 22, { status: 'planned', parent: 'all', assignee: '한빛건설', after: ['power'] }),
        task('handover', '준공 검사', 24, 24, { status: 'planned', parent: 'all', milestone: true, after: ['finish'] }),
      ),
    ],
    [
      feedTokens.busan,
      feed(
        '부산 전시관 2관 개편',
        task('survey', '2관 동선 조사', -20, -6, { progress: 100, status: 'done', assignee: '류하늘' }),
        task('signs', '유도 사인 제작', -4, 18, { progress: 20, status: 'active', assignee: '김서연', after: ['survey'] }),
        task('reopen', '2관 재개관', 30, 30, { status: 'planned', milestone: true, after: ['signs'] }),
      ),
    ],
  ])
}
