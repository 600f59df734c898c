/*
 * Keeps the sidebar arrangements of the sample people and hands them out by given name. A few
 * people have one of their own; everybody else shares a single plain one. Channels are named by
 * slug throughout.
 */
import type { Priority } from '~/platform/bridge/records'

/** How somebody has arranged their sidebar; channels not named here stay below, in the order of the company's list. */
interface Arrangement {
  pinned: string[]
  sections: { name: string; emoji: string | null; slugs: string[]; collapsed?: boolean }[]
  muted: string[]
  /**
   * Keyed by channel slug, as in `deploys: 'high'`, and left out where a person has set nothing.
   */
  minPriority?: Record<string, Priority>
}

/**
 * One shared object for everybody without an entry, so a caller that changed its lists would
 * change them for all those people.
 */
const plain: Arrangement = { pinned: ['notice'], sections: [], muted: ['lunch'] }

/** By given name. */
const arranged: Record<string, Arrangement> = {
  지우: {
    pinned: ['seongsu-open', 'notice', 'product-planning'],
    sections: [
      { name: '고객 프로젝트', emoji: 'rocket', slugs: ['busan-exhibit', 'hangang-pier', 'hospital-queue'] },
      { name: '개발', emoji: 'flask', slugs: ['frontend', 'deploys', 'code-review'] },
    ],
    muted: ['deploys'],
  },
  하린: {
    pinned: ['install-crew', 'seongsu-open'],
    sections: [
      { name: '현장', emoji: 'zap', slugs: ['busan-exhibit', 'hangang-pier', 'screen-watch'] },
      { name: '읽기만', emoji: 'folder', slugs: ['notice', 'deploys', 'office-life'], collapsed: true },
    ],
    muted: ['lunch', 'deploys'],
    minPriority: { 'screen-watch': 'normal' },
  },
  서연: {
    pinned: ['design-talk'],
    sections: [{ name: '진행 중', emoji: 'target', slugs: ['seongsu-open', 'busan-exhibit', 'print-partners'] }],
    muted: ['office-life'],
  },
  도윤: {
    pinned: ['frontend', 'code-review'],
    sections: [{ name: '고객', emoji: 'users', slugs: ['seongsu-open', 'hospital-queue'] }],
    muted: ['lunch', 'screen-watch'],
    minPriority: { deploys: 'high' },
  },
}

/**
 * An unknown name is no error: the lookup gives undefined and the plain arrangement takes its
 * place.
 */
export function arrangementOf(given: string): Arrangement {
  return arranged[given] ?? plain
}
