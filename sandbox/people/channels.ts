/*
 * Describes the channels of the sample company as plain data: who belongs to each, how old it is,
 * what is still unread and where its everyday talk comes from. Nothing is computed here; a plan
 * names people, teams and text files, and other code has to turn those names into records and
 * messages. Talk has two kinds of source, topic files shared between channels and machine files
 * that repeat, and a channel can bring its own words for them. Time is given in working days back
 * from now, so the company does not grow old.
 */
import type { Priority } from '~/platform/bridge/records'
import { deployedChanges } from './chatter/deployed-changes'
import { lunchWords } from './chatter/lunch'
import type { Vocabulary } from './chatter/phrases'
import type { Channel } from './types'

/**
 * Optional fields are written only where a channel needs them and are otherwise undefined, so
 * whoever reads a plan has to supply the default. People, teams and files are plain strings: a
 * misspelt one passes the compiler. Since days count backwards, a larger number is earlier. A
 * channel with an age of 95 that was archived 50 days ago was in use for 45 working days, and both
 * `archivedFor` and the days in `joinedLater` have to stay below `age`.
 */
export interface ChannelPlan {
  /**
   * The identity of the channel, which has to be unique in the list. The sidebar arrangements name
   * channels by it, for example in their pinned and muted lists, and nothing checks those strings
   * against this one, so a renamed slug has to be changed there too.
   */
  slug: string
  /**
   * Free text for display, in any language. One sample card, the forwarded message, repeats the
   * name of `install-crew` as its source label, so a new name there would leave the card with the
   * old one.
   */
  name: string
  /** "{opening}" stands for the day on which the store in Seongsu opens. */
  description: string
  /**
   * Written for two channels only, one `project` and one `proposal`. Their slugs begin with the
   * same word, but the kind is not read from the slug here: set both when adding another.
   */
  kind?: Channel['kind']
  /**
   * The plans write only `private`; a channel open to the company leaves the field out.
   */
  visibility?: Channel['visibility']
  /**
   * Both channels that set `since_join` also fill `joinedLater`, and the two belong together:
   * without late members there is nobody from whom older talk would be hidden. In `hiring`, 30
   * working days old, somebody came 12 days ago, so the first 18 days are from before their time.
   */
  historyVisibility?: Channel['historyVisibility']
  /**
   * Labels that several channels share, such as '개발' on `frontend`, `deploys`, `code-review` and
   * `screen-watch`. They are compared as text at best, so the spelling has to be the same
   * everywhere.
   */
  tags?: string[]
  /** Given name of who made it. */
  createdBy: string
  /** Working days since its first conversation. */
  age: number
  /** Working days since it was archived. */
  archivedFor?: number
  /**
   * Set on `notice` and `office-life`, which both have everybody as members. Membership alone does
   * not imply it: `lunch` has everybody too and leaves it out.
   */
  defaultSubscribe?: boolean
  /**
   * Only `screen-watch` sets this, to `low`. One sidebar arrangement has a `minPriority` of
   * `normal` for the same channel, so look at both before changing either.
   */
  defaultPriority?: Priority
  /** Teams and given names; "모두" stands for everybody but the guests. */
  members: string[]
  /** Who came later than the others, and how many working days ago. */
  joinedLater?: Record<string, number>
  /** Files under `talk/topics/` with everyday conversations, which the channels that name them share out among themselves. */
  topics?: string[]
  /** A file under `talk/machines/` whose messages come again and again, and how often on a working day. */
  machine?: { file: string; times: number }
  /**
   * Lists of words by heading, which let channels with the same topic files differ. `seongsu-open`
   * and `busan-exhibit` both name `site`, `design` and `schedule`, but each lists its own places,
   * screens and customers. Channels with a machine have other headings, such as app, change and
   * check in `deploys`, or place and number in `screen-watch`, so a heading has to suit the file
   * that the channel uses.
   */
  vocabulary?: Vocabulary
  /** How many of the newest messages some people have not read yet, by given name. */
  unread?: Record<string, number>
}

/**
 * Topic files are divided among the channels that name them, so a new plan with `site` also
 * changes what the seven others with it receive. Some channels, such as `notice` and `welcome`,
 * name neither a topic nor a machine and get no talk from those sources. For a machine the numbers
 * multiply: `deploys` runs 11 times a working day for 60 days, about 660 times in all, and its
 * largest unread count, 14, is little more than one day's worth. Keep unread counts within what a
 * channel can have received.
 */
export const channelPlans: readonly ChannelPlan[] = [
  {
    slug: 'seongsu-open',
    name: '성수 플래그십 오픈',
    description: '{opening} 오픈 준비',
    tags: ['성수', '오픈'],
    createdBy: '지우',
    age: 40,
    members: ['기획', '현장운영', '디자인', '도윤', '가람', '유진', '태경', '성호'],
    topics: ['site', 'design', 'schedule'],
    vocabulary: {
      현장: ['성수 매장', '성수 현장'],
      화면: ['입구 양쪽 화면', '2층 미디어월', '계산대 화면', '창가 화면'],
      고객: ['브랜드팀'],
    },
    unread: { 지우: 1, 하린: 3, 도윤: 2 },
  },
  {
    slug: 'notice',
    name: '공지사항',
    description: '회사 전체 공지',
    createdBy: '예린',
    age: 120,
    defaultSubscribe: true,
    members: ['모두'],
    unread: { 도윤: 2, 서연: 1 },
  },
  {
    slug: 'product-planning',
    name: '제품 기획',
    description: '다음 분기 제품 이야기',
    visibility: 'private',
    tags: ['기획'],
    createdBy: '하늘',
    age: 45,
    members: ['기획', '현우', '도윤', '서연', '채원', '성호'],
    topics: ['product'],
    unread: { 지우: 4, 도윤: 1 },
  },
  {
    slug: 'busan-exhibit',
    name: '부산 전시관 안내',
    description: '전시관 안내 화면 42대',
    tags: ['부산', '전시'],
    createdBy: '수빈',
    age: 50,
    members: ['현장운영', '지우', '하늘', '보라', '서연', '은재', '채원'],
    topics: ['site', 'design', 'schedule'],
    vocabulary: {
      현장: ['부산 전시관', '전시관'],
      화면: ['1층 안내 화면', '2관 입구 화면', '엘리베이터 앞 화면', '매표소 화면'],
      고객: ['전시관 운영팀', '학예팀'],
    },
    unread: { 지우: 3, 하린: 1 },
  },
  {
    slug: 'hangang-pier',
    name: '한강 선착장 화면',
    description: '선착장 운항 안내와 광고 화면',
    tags: ['한강', '야외'],
    createdBy: '민준',
    age: 48,
    members: ['현장운영', '지우', '가람', '현우', '유진', '지안'],
    topics: ['site', 'schedule'],
    vocabulary: {
      현장: ['여의도 선착장', '뚝섬 선착장', '선착장'],
      화면: ['승선장 화면', '매표소 화면', '실외 기둥 화면'],
      고객: ['선착장 운영사'],
    },
    unread: { 지우: 5, 민준: 2 },
  },
  {
    slug: 'hospital-queue',
    name: '병원 순번 안내',
    description: '외래 순번 화면과 음성 호출',
    tags: ['병원'],
    createdBy: '유진',
    age: 55,
    members: ['유진', '지우', '현우', '도윤', '은재', '민서', '동현'],
    topics: ['site', 'schedule'],
    vocabulary: { 현장: ['외래 2층', '병원'], 화면: ['내과 대기 화면', '채혈실 화면', '약국 화면'], 고객: ['원무팀', '간호팀'] },
    unread: { 유진: 2 },
  },
  {
    slug: 'frontend',
    name: '프론트엔드',
    description: '화면 개발 이야기',
    tags: ['개발'],
    createdBy: '도윤',
    age: 50,
    members: ['개발', '지우', '지안'],
    topics: ['code'],
    unread: { 지우: 6, 은재: 2 },
  },
  {
    slug: 'deploys',
    name: '배포 알림',
    description: '배포와 점검 결과',
    tags: ['개발'],
    createdBy: '현우',
    age: 60,
    members: ['개발', '지우', '하린'],
    machine: { file: 'deploys', times: 11 },
    vocabulary: {
      앱: ['web', 'player', 'admin', 'queue', 'gateway', 'player-android'],
      변경: deployedChanges,
      검사: [
        '예약한 시각에 화면이 켜진다',
        '빈 재생 목록에서 멈추지 않는다',
        '끊긴 뒤에도 순번이 이어진다',
        '바꾼 문구가 1분 안에 보인다',
        '두 번 눌러도 한 번만 저장된다',
      ],
    },
    unread: { 지우: 14, 현우: 3 },
  },
  {
    slug: 'code-review',
    name: '코드 리뷰',
    description: '리뷰 부탁은 여기로',
    visibility: 'private',
    tags: ['개발'],
    createdBy: '현우',
    age: 50,
    members: ['개발', '지우'],
    topics: ['review'],
  },
  {
    slug: 'design-talk',
    name: '디자인 이야기',
    description: '시안, 글꼴, 좋은 사례',
    createdBy: '서연',
    age: 60,
    members: ['디자인', '기획', '도윤', '수빈', '유진'],
    topics: ['design'],
    vocabulary: { 화면: ['안내 화면', '세로형 화면', '미디어월'], 고객: ['고객'] },
  },
  {
    slug: 'lunch',
    name: '점심 번개',
    description: '열한 시 반, 오늘 뭐 먹죠',
    createdBy: '유진',
    age: 235,
    members: ['모두'],
    vocabulary: lunchWords,
    unread: { 하린: 8 },
  },
  {
    slug: 'install-crew',
    name: '현장 설치',
    description: '설치 일정과 공구, 차량',
    tags: ['현장'],
    createdBy: '하린',
    age: 45,
    members: ['현장운영', '태경', '가람'],
    topics: ['site'],
    vocabulary: {
      현장: ['성수', '부산', '병원', '선착장'],
      화면: ['55형 실외 화면', '98형 화면', '세로 화면'],
      고객: ['건물 관리실', '고객'],
    },
    unread: { 하린: 2, 민준: 1 },
  },
  {
    slug: 'screen-watch',
    name: '화면 관제',
    description: '꺼지거나 멈춘 화면 알림',
    tags: ['현장', '개발'],
    createdBy: '가람',
    age: 40,
    members: ['현장운영', '개발'],
    defaultPriority: 'low',
    machine: { file: 'screen-watch', times: 6 },
    vocabulary: {
      곳: ['성수', '부산 1관', '부산 2관', '여의도 선착장', '뚝섬 선착장', '병원 외래', '병원 약국', '강릉'],
      번호: ['1', '2', '3', '4', '5', '6', '7', '8', '9', '11', '12', '14'],
    },
    unread: { 하린: 4, 수빈: 2 },
  },
  {
    slug: 'sales',
    name: '영업 주간',
    description: '견적, 계약, 이번 주 미팅',
    visibility: 'private',
    tags: ['영업'],
    createdBy: '채원',
    age: 45,
    members: ['영업', '성호', '지우', '나은'],
    topics: ['sales'],
    unread: { 유진: 1 },
  },
  {
    slug: 'purchasing',
    name: '구매·정산',
    description: '구매 요청, 세금계산서, 월 마감',
    visibility: 'private',
    tags: ['총무'],
    createdBy: '태경',
    age: 45,
    members: ['총무', '하린', '채원', '성호'],
    topics: ['office'],
  },
  {
    slug: 'office-life',
    name: '총무·복지',
    description: '사무실, 간식, 휴가, 택배',
    createdBy: '예린',
    age: 60,
    defaultSubscribe: true,
    members: ['모두'],
    topics: ['office'],
    unread: { 하린: 2 },
  },
  {
    slug: 'project-B2417',
    name: '강릉 바다박물관 상설전',
    description: '상설전 영상과 안내 체계',
    kind: 'project',
    tags: ['강릉', '전시'],
    createdBy: '지우',
    age: 30,
    members: ['지우', '하늘', '보라', '지안', '민준', '현우'],
    topics: ['site', 'design', 'schedule'],
    vocabulary: { 현장: ['박물관', '강릉 현장'], 화면: ['도입부 영상', '수족관 벽 화면', '체험실 화면'], 고객: ['박물관 학예팀'] },
    unread: { 지우: 4 },
  },
  {
    slug: 'proposal-jeju-lounge',
    name: '제주 공항 라운지 제안',
    description: '라운지 안내 화면 제안',
    kind: 'proposal',
    visibility: 'private',
    tags: ['제주', '영업'],
    createdBy: '채원',
    age: 15,
    members: ['영업', '지우', '보라', '하늘'],
    topics: ['sales', 'design'],
    vocabulary: { 화면: ['라운지 입구 화면', '탑승 안내 화면'], 고객: ['라운지 운영사'] },
  },
  {
    slug: 'print-partners',
    name: '인쇄 협력',
    description: '한빛인쇄와 함께 쓰는 채널',
    tags: ['인쇄'],
    createdBy: '서연',
    age: 35,
    members: ['디자인', '지우', '태경', '서율'],
    topics: ['print'],
    unread: { 서율: 2 },
  },
  {
    slug: 'london-content',
    name: 'London content',
    description: 'Shared with our partner in London. English, please.',
    createdBy: '하늘',
    age: 25,
    members: ['하늘', '지안', '지우', 'Emma'],
    unread: { Emma: 1, 지안: 1 },
  },
  {
    slug: 'hiring',
    name: '채용',
    description: '면접 일정과 평가. 들어온 뒤의 대화만 보입니다.',
    visibility: 'private',
    historyVisibility: 'since_join',
    createdBy: '예린',
    age: 30,
    members: ['예린', '현우', '서연', '성호', '지우'],
    joinedLater: { 지우: 12 },
    topics: ['hiring'],
  },
  {
    slug: 'welcome',
    name: '새 동료 안내',
    description: '처음 오신 분들의 질문과 답',
    historyVisibility: 'since_join',
    createdBy: '예린',
    age: 30,
    members: ['총무', '은재', '하늘', '동현', '현우'],
    joinedLater: { 동현: 18, 은재: 9 },
  },
  {
    slug: 'running',
    name: '한강 달리기',
    description: '수요일 저녁 7시, 뚝섬 출발',
    createdBy: '민준',
    age: 40,
    members: ['민준', '도윤', '수빈', '예린', '하늘', '은재', '지안'],
    topics: ['running'],
  },
  {
    slug: 'forest-popup',
    name: '서울숲 팝업',
    description: '지난봄 팝업. 정산까지 끝났습니다.',
    tags: ['성수'],
    createdBy: '지우',
    age: 95,
    archivedFor: 50,
    unread: {},
    members: ['지우', '하린', '서연', '민준', '보라', '재희', '유진'],
    topics: ['site', 'design'],
    vocabulary: { 현장: ['서울숲 팝업'], 화면: ['입구 화면', '포토존 화면'], 고객: ['브랜드팀'] },
  },
  {
    slug: 'summer-workshop',
    name: '워크숍 준비',
    description: '날짜부터 정해요',
    createdBy: '예린',
    age: 1,
    members: ['예린', '지우', '채원', '서연'],
  },
  {
    slug: 'roadmap',
    name: '로드맵',
    description: '메신저 로드맵의 변경과 아침 브리핑이 올라옵니다',
    createdBy: '하늘',
    age: 15,
    members: ['기획', '개발'],
    unread: {},
  },
]
