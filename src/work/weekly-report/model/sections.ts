/** In the order in which they are shown, sent and imported. */
export const sectionKeys = ['done', 'plans', 'issues', 'notes'] as const

/**
 * Derived from the list, so a key added there fails to compile in `weeklySections` and
 * `perSection` until both handle it.
 */
export type SectionKey = (typeof sectionKeys)[number]

export const weeklySections: Record<SectionKey, { label: string; markdownEmoji: string; placeholder: string; hint: string }> = {
  done: {
    label: '이번 주 한 일',
    markdownEmoji: '✅',
    placeholder: '예: CRD 신규 API 설계 완료 (PR #341)',
    hint: '완료한 작업 위주. 한 줄 = 한 항목.',
  },
  plans: {
    label: '다음 주 계획',
    markdownEmoji: '🎯',
    placeholder: '예: API 통합 테스트 + 성능 측정',
    hint: '다음 주 우선순위 작업.',
  },
  issues: {
    label: '이슈 / 리스크',
    markdownEmoji: '⚠\uFE0F',
    placeholder: '예: Redis 메모리 증가 — Phase 2 일정 영향',
    hint: '매니저가 우선 봐야 할 신호. 막힘 / 위험 / 도움 요청.',
  },
  notes: {
    label: '메모',
    markdownEmoji: '📝',
    placeholder: '예: 처리 ticket 12개 · 코드리뷰 8건',
    hint: 'KPI · 숫자 · 자유 메모.',
  },
}

/**
 * Calls `make` separately for each key, so `perSection(() => [])` gives every section an array of
 * its own. One shared array would let a push into one section show up in all.
 */
export function perSection<Value>(make: (key: SectionKey) => Value): Record<SectionKey, Value> {
  return { done: make('done'), plans: make('plans'), issues: make('issues'), notes: make('notes') }
}
