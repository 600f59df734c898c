import type { VisionItem } from '../data/records'

const created = '2026-01-05T09:00:00.000Z'

/** An open item that nobody has touched, but for what the test says. */
export const sampleItem = (fields: Partial<VisionItem> = {}): VisionItem => ({
  id: 'M-1',
  project_id: 'p-parlora',
  source: 'manual',
  title: '검색 속도',
  category: '직접 추가',
  priority: 'quarter',
  status: 'todo',
  progress: 0,
  dependencies: [],
  decisions: [],
  updates: [],
  pr_links: [],
  created_at: created,
  updated_at: created,
  ...fields,
})
