/*
 * Turns short sketches of office tasks into full task records, with every time counted back or
 * forward from the given now. A sketch names people as colleagues speak of them, and the
 * conversion looks up their tags, fills in defaults and derives ids and times from the sketch's
 * place in the list. A second generator makes a long run of plain memos that are newer than all of
 * the sketched tasks when both get the same now.
 */
import type { TaskPriority, TaskRecord, TaskStatus } from '~/platform/bridge/tool-records/tasks'
import { colleagueCalled } from '../../../../people/colleagues'
import { dayMs, hourMs, minuteMs, seoulMidnight } from '../../../company/seoul-time'

/** People are named as their colleagues call them. */
interface Sketch {
  to: string
  /** A memo has none. */
  from?: string
  title: string
  description?: string
  status?: TaskStatus
  priority?: TaskPriority
  /** Days from today. */
  dueIn?: number
  channel?: string
  /**
   * Oldest first: the last entry gets the time of the task's latest change.
   */
  talk?: [who: string, text: string][]
}

/**
 * The order matters, since the place of a sketch gives both its id and its age. Inserting one in
 * the middle renumbers the later ones and makes each of them three hours older.
 */
const sketches: Sketch[] = [
  {
    to: '지우',
    from: '하린',
    title: '성수 오픈 리허설 큐시트 확정',
    status: 'in_progress',
    priority: 'high',
    dueIn: 0,
    channel: 'seongsu-open',
    description: '입구 안내 화면 전환 시점과 조명 큐를 한 장에 정리해 주세요.\n운영팀 무전 채널도 함께 적어 주세요.',
    talk: [
      ['하린', '조명 업체가 2시에 들어옵니다. 그 전에 초안만이라도 부탁드려요.'],
      ['지우', '초안 올렸습니다. 화면 전환은 도윤 님 확인 뒤에 반영할게요.'],
    ],
  },
  {
    to: '지우',
    from: '채원',
    title: '제주 라운지 제안서 일정표 검토',
    priority: 'high',
    dueIn: -2,
    channel: 'sales',
    description: '설치 기간을 3주로 잡았는데 가능한지 봐 주세요.',
    talk: [['채원', '고객사에는 이번 주 안에 답하기로 했습니다.']],
  },
  {
    to: '지우',
    from: '서연',
    title: '부산 전시관 안내 문구 최종 확인',
    dueIn: 2,
    channel: 'busan-exhibit',
    description: '영문과 일문 번역본까지 한 번에 봐 주시면 됩니다.',
  },
  {
    to: '지우',
    title: '다음 분기 로드맵 초안 쓰기',
    dueIn: 12,
    channel: 'product-planning',
    description: '고객 인터뷰에서 나온 요청 다섯 가지를 먼저 정리할 것.',
  },
  { to: '지우', title: '법인카드 영수증 정리', priority: 'low' },
  {
    to: '도윤',
    from: '지우',
    title: '입구 화면 전환 효과 0.3초로 줄이기',
    status: 'in_progress',
    dueIn: 1,
    channel: 'seongsu-open',
    description: '리허설에서 전환이 느리다는 의견이 있었습니다.',
    talk: [['도윤', '개발 화면에는 반영했습니다. 현장 기기에서 한 번 더 볼게요.']],
  },
  {
    to: '민준',
    from: '지우',
    title: '선착장 거치대 실측 사진 공유',
    dueIn: 4,
    channel: 'hangang-pier',
    description: '바닥 앵커 위치가 보이게 찍어 주세요.',
  },
  {
    to: '태경',
    from: '지우',
    title: '55형 실외 디스플레이 견적 두 곳 더 받기',
    priority: 'high',
    dueIn: -1,
    channel: 'purchasing',
    description: '직사광 아래에서 쓸 고휘도 제품이어야 합니다.',
    talk: [['태경', '한 곳은 받았고, 다른 곳은 내일 오전에 준다고 합니다.']],
  },
  {
    to: '지우',
    from: '하린',
    title: '병원 순번 화면 검수 일정 잡기',
    status: 'done',
    dueIn: -5,
    channel: 'hospital-queue',
    talk: [['지우', '목요일 오후 2시로 확정했습니다.']],
  },
  {
    to: '하늘',
    from: '지우',
    title: '숲 팝업 결과 보고서 사진 고르기',
    status: 'done',
    priority: 'low',
    dueIn: -9,
    description: '대표 사진 열 장이면 충분합니다.',
  },
  {
    to: '지안',
    from: '지우',
    title: '오픈 티저 영상 세로 버전',
    status: 'cancelled',
    priority: 'low',
    dueIn: -3,
    channel: 'design-talk',
    talk: [['지우', '세로 화면은 이번에 쓰지 않기로 했습니다.']],
  },
  { to: '하린', title: '설치팀 다음 주 근무표 짜기', status: 'in_progress', dueIn: 1, channel: 'install-crew' },
  {
    to: '하린',
    from: '성호',
    title: '성수 오픈 당일 비상 연락망 정리',
    priority: 'high',
    dueIn: 3,
    channel: 'seongsu-open',
    description: '건물 관리실과 통신사 야간 번호를 꼭 넣어 주세요.',
  },
  { to: '동현', from: '하린', title: '부산 현장 공구 반납', priority: 'low', dueIn: -10, channel: 'install-crew' },
  {
    to: '수빈',
    from: '하린',
    title: '주말 재생 목록 교체',
    status: 'done',
    dueIn: -1,
    channel: 'screen-watch',
    talk: [['수빈', '교체했고 전 지점에서 정상 재생됩니다.']],
  },
  {
    to: '도윤',
    from: '현우',
    title: '플레이어 메모리 사용량 측정',
    dueIn: 6,
    channel: 'frontend',
    description: '사흘 동안 켜 둔 기기 기준으로 부탁합니다.',
  },
  { to: '은재', from: '현우', title: '배포 전 회귀 점검표 갱신', status: 'in_progress', priority: 'high', dueIn: 0, channel: 'deploys' },
  { to: '가람', from: '현우', title: '구형 셋톱 펌웨어 호환 목록 만들기', priority: 'low', dueIn: 20 },
  { to: '현우', from: '예린', title: '개발 직군 2차 면접 평가서 제출', dueIn: 1, channel: 'hiring' },
  {
    to: '서연',
    from: '지우',
    title: '안내 지도 색 대비 다시 확인',
    dueIn: 3,
    channel: 'design-talk',
    description: '저시력 관람객 기준을 맞춰야 합니다.',
  },
  { to: '보라', from: '서연', title: '제주 라운지 동선 스케치', status: 'in_progress', dueIn: 5 },
  { to: '유진', from: '채원', title: '한강 선착장 2차 계약서 날인 받기', priority: 'high', dueIn: 2, channel: 'sales' },
  { to: '나은', from: '예린', title: '이번 달 경비 마감 공지', status: 'done', dueIn: -2, channel: 'notice' },
  { to: '예린', title: '신규 입사자 장비 신청', dueIn: 4 },
]

/**
 * A name that finds no colleague is kept as it stands, so the lookup doesn't fail here and the
 * given text ends up in the tag field.
 */
const tagOf = (given: string) => colleagueCalled(given)?.tag ?? given

/** At the end of that working day; today's stays ahead until midnight. */
function dueAt(now: number, days: number): string {
  // With days 0 the task is due at 23:59 in Seoul, otherwise at 18:00. A dueIn of -2 thus means
  // 18:00 two days ago, which is overdue at any hour of today.
  const timeOfDay = days === 0 ? dayMs - minuteMs : 18 * hourMs
  return new Date(seoulMidnight(now) + days * dayMs + timeOfDay).toISOString()
}

export function seedTasks(now: number): TaskRecord[] {
  // A memo takes its requester from the default from = to, which works because to is destructured
  // before it. Assignee and requester are then the same tag.
  return sketches.map(
    ({ to, from = to, title, description = '', status = 'todo', priority = 'normal', dueIn, channel, talk = [] }, place) => {
      // The first sketch changed one hour ago, the second four, the third seven. No two share a
      // time, so sorting by the latest update gives the order of the list.
      const changedAt = now - (1 + place * 3) * hourMs
      // Counts back from the task's own last change, not from now. With two comments the first is
      // stamped one hour before that change and the second exactly at it, so updated_at agrees
      // with the newest comment.
      const hoursBefore = (hours: number) => new Date(changedAt - hours * hourMs).toISOString()
      return {
        id: `task-${place + 1}`,
        title,
        description,
        status,
        priority,
        due_at: dueIn === undefined ? null : dueAt(now, dueIn),
        assignee_tag: tagOf(to),
        requester_tag: tagOf(from),
        channel_slug: channel ?? null,
        comments: talk.map(([who, text], turn) => ({ actor_tag: tagOf(who), text, at: hoursBefore(talk.length - 1 - turn) })),
        updated_at: hoursBefore(0),
      }
    },
  )
}

const errands = ['고객에게 전화하기', '견적서 다시 보기', '회의록 정리', '현장 사진 고르기', '영수증 모으기']

/** Memos of 한지우, each touched after the last request of a colleague. */
export function manyMemos(now: number): TaskRecord[] {
  // The first memo was touched 10 seconds ago and the last 2,500 seconds ago, about 42 minutes.
  // The newest sketched task is an hour old, so more than 359 memos would break the rule above.
  // The errands repeat every five places, and the number keeps the titles distinct: place 5 gives
  // the first errand again, with a 6 behind it.
  return Array.from({ length: 250 }, (_, place) => ({
    id: `memo-${place + 1}`,
    title: `${errands[place % errands.length]} ${place + 1}`,
    description: '',
    status: 'todo',
    priority: 'normal',
    due_at: null,
    assignee_tag: 'jiwoo.han',
    requester_tag: 'jiwoo.han',
    channel_slug: null,
    comments: [],
    updated_at: new Date(now - (place + 1) * 10_000).toISOString(),
  }))
}
