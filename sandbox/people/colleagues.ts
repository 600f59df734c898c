/*
 * Holds the cast of the office: staff, outside partners and the services that post under their own
 * name. Conversations refer to people by given name, and the lookup leads from there to the full
 * record, whose tag then stands as the id in messages. Services are matched by their id instead.
 */
import type { MessageSender } from '~/platform/bridge/records'

export interface Colleague {
  /**
   * Becomes the sender id of messages and the part before the @ of the mail address, so two people
   * cannot share one.
   */
  tag: string
  name: string
  /** How colleagues call them, and how the texts under `talk/` name them. */
  given: string
  role: string
  team: string
  kind: 'internal' | 'external'
  firstRoles?: string[]
  departed?: boolean
  /** Name of their picture among the company's files. */
  portrait?: string
  /** Minutes since they were last here. */
  awayFor: number
}

/**
 * The surname is cut off to get the given name: one syllable for 한지우, giving 지우, but two for 남궁민서,
 * giving 민서. The extra fields are spread last and so override defaults such as the 4 minutes of
 * absence. Emma Clarke gets her given name outside, since cutting one character would leave "mma
 * Clarke".
 */
function colleague(tag: string, name: string, team: string, role: string, more: Partial<Colleague> = {}): Colleague {
  const given = name.startsWith('남궁') ? name.slice(2) : name.slice(1)
  return { tag, name, given, team, role, kind: 'internal', awayFor: 4, ...more }
}

/**
 * Given names must stay unique, because the lookup stops at the first match.
 */
export const colleagues: readonly Colleague[] = [
  colleague('jiwoo.han', '한지우', '기획', '프로젝트 매니저'),
  colleague('harin.park', '박하린', '현장운영', '현장운영 팀장'),
  colleague('seoyeon.kim', '김서연', '디자인', '디자인 팀장'),
  colleague('minjun.choi', '최민준', '현장운영', '시공 담당', { awayFor: 12 }),
  colleague('doyun.lee', '이도윤', '개발', '프론트엔드 개발자'),
  colleague('subin.oh', '오수빈', '현장운영', '콘텐츠 운영', { portrait: 'portrait-subin' }),
  colleague('hyunwoo.kang', '강현우', '개발', '개발 팀장', { firstRoles: ['super-admin'], awayFor: 25 }),
  colleague('yujin.jung', '정유진', '영업', '영업 담당', { awayFor: 48 }),
  colleague('taekyung.yoon', '윤태경', '총무', '구매·총무', { firstRoles: ['people-desk'], awayFor: 9 }),
  colleague('jian.song', '송지안', '디자인', '모션 디자이너', { portrait: 'portrait-jian' }),
  colleague('garam.moon', '문가람', '개발', '기기·펌웨어 개발자', { awayFor: 130 }),
  colleague('eunjae.jo', '조은재', '개발', '품질 담당', { awayFor: 17 }),
  colleague('haneul.ryu', '류하늘', '기획', '콘텐츠 기획', { portrait: 'portrait-haneul' }),
  colleague('bora.hwang', '황보라', '디자인', '공간 디자이너', { awayFor: 70 }),
  colleague('donghyun.seo', '서동현', '현장운영', '설치 기사', { awayFor: 210 }),
  colleague('chaewon.lim', '임채원', '영업', '영업 팀장', { awayFor: 33 }),
  colleague('yerin.shin', '신예린', '총무', '인사·총무 팀장', { firstRoles: ['super-admin'], awayFor: 6 }),
  colleague('naeun.kwon', '권나은', '총무', '회계 담당', { awayFor: 55 }),
  colleague('minseo.namgung', '남궁민서', '현장운영', '고객 지원', { awayFor: 15 }),
  colleague('seongho.bae', '배성호', '경영', '대표', { portrait: 'portrait-seongho', awayFor: 95 }),
  colleague('seoyul.jang', '장서율', '협력사', '한빛인쇄 제작 담당', { kind: 'external', awayFor: 160 }),
  { ...colleague('emma.clarke', 'Emma Clarke', '협력사', 'Content partner, London', { kind: 'external', awayFor: 600 }), given: 'Emma' },
  colleague('jaehee.ahn', '안재희', '디자인', '그래픽 디자이너', { departed: true, awayFor: 60 * 24 * 60 }),
]

export const services: readonly MessageSender[] = [
  { type: 'service', id: 'report-bot', display_name: '리포트 봇' },
  { type: 'service', id: 'deploy-bot', display_name: '배포 봇' },
  { type: 'service', id: 'screen-watch', display_name: '화면 관제' },
  { type: 'service', id: 'people-desk', display_name: '인사 알림' },
]

/**
 * Undefined is an ordinary answer: labels such as A or 디자인2 match nobody, and the telling then
 * picks a person for them.
 */
export function colleagueCalled(given: string): Colleague | undefined {
  return colleagues.find((person) => person.given === given)
}
