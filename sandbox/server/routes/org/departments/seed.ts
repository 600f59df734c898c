/*
 * Builds the starting state for message routing: the departments a message can be sent to and a
 * short log of messages already handled. Two small builders fill in the ordinary values, so each
 * record spells out only what sets it apart. seedRouting puts the departments in a map by slug
 * first, because the log entries then look up department names in that map.
 */
import type { Department, LogEntry } from './records'

/**
 * The spread of more comes last, so a given value replaces its default: legal ends up with active
 * false, while min_confidence stays 0.6 for all four departments.
 */
function department(slug: string, name: string, description: string, more: Partial<Department>): Department {
  return {
    slug,
    name,
    description,
    active: true,
    keywords: [],
    ai_enabled: false,
    min_confidence: 0.6,
    members: [],
    lead_tags: [],
    notify_policy: 'lead',
    priority: 'normal',
    channel_allowlist: [],
    channel_blocklist: [],
    ...more,
  }
}

/** Those that ask the model watch one channel each: elsewhere, a test's planned answer is not taken by a passing message. */
const createDepartments = () => [
  department('general-affairs', '총무팀', '비품/소모품, 사무실 환경, 출입증, 우편/택배', {
    keywords: ['토너', '소모품', '출입증'],
    lead_tags: ['taekyung.yoon'],
    members: ['taekyung.yoon', 'yerin.shin', 'naeun.kwon'],
    channel_blocklist: ['lunch'],
  }),
  department('it-support', 'IT 지원', '노트북, 와이파이, 계정과 비밀번호, 사내 네트워크', {
    keywords: ['VPN'],
    ai_enabled: true,
    lead_tags: ['garam.moon'],
    members: ['garam.moon', 'doyun.lee'],
    channel_allowlist: ['office-life'],
  }),
  department('field-support', '현장 지원', '설치한 기기의 고장, 수리, 부품 교체', {
    keywords: ['긴급 출동'],
    ai_enabled: true,
    lead_tags: ['harin.park'],
    members: ['minjun.choi', 'donghyun.seo'],
    notify_policy: 'all',
    priority: 'high',
    channel_allowlist: ['install-crew'],
  }),
  department('legal', '법무', '계약서 검토와 저작권', { active: false, keywords: ['내용증명'], lead_tags: ['yerin.shin'] }),
]

function entry(id: string, channel: string, excerpt: string, more: Partial<LogEntry>): LogEntry {
  return {
    _id: `routed-${id}`,
    status: 'analyzed',
    method: 'keyword',
    channel_slug: channel,
    shadow: false,
    notified_count: 0,
    text_excerpt: excerpt,
    matches: [],
    ...more,
  }
}

/**
 * Each call builds new departments and log entries, so changes made to one result do not show up
 * in the next.
 */
export function seedRouting() {
  const departments = new Map(createDepartments().map((one) => [one.slug, one]))
  // Gives a list with one match. A slug that is not in the map stands in for its own name instead
  // of failing.
  const matched = (slug: string, confidence: number) => [
    { department_slug: slug, department_name: departments.get(slug)?.name ?? slug, confidence, reason: '' },
  ]
  const log = [
    entry('toner', 'office-life', '3층 복합기 토너가 거의 떨어졌어요.', { notified_count: 1, matches: matched('general-affairs', 1) }),
    entry('lunch', 'lunch', '오늘은 국수 어떠세요?', { status: 'skipped', skip_reason: 'no_department', method: 'none' }),
    entry('repair', 'install-crew', '입구 화면 전원 부품이 고장 난 것 같습니다.', {
      method: 'keyword+ai',
      shadow: true,
      notified_count: 3,
      matches: matched('field-support', 0.85),
    }),
  ]
  return { departments, log }
}
