/*
 * Defines what a department, a match and a log entry hold, and keeps the departments and the log
 * for each world. Input from requests becomes a department through `readDepartment`, which refuses
 * a bad slug or a missing name and fills in the rest.
 */
import { Refusal } from '../../../refusal'
import { type Fields, oneOf, textOf, textsOf } from '../../../request-fields'
import { perWorld } from '../../../world/per-world'

export interface Department {
  slug: string
  name: string
  description: string
  active: boolean
  keywords: string[]
  ai_enabled: boolean
  /**
   * Applies to the model's verdicts and is inclusive; keyword matches don't consult it.
   */
  min_confidence: number
  members: string[]
  lead_tags: string[]
  /**
   * 'lead' tells those in `lead_tags`; 'all' tells them and the `members`.
   */
  notify_policy: 'lead' | 'all'
  priority: 'low' | 'normal' | 'high'
  /** Empty stands for all channels. */
  channel_allowlist: string[]
  /**
   * Takes precedence over the allowlist.
   */
  channel_blocklist: string[]
}

export interface Match {
  department_slug: string
  department_name: string
  confidence: number
  reason: string
}

export interface LogEntry {
  _id: string
  status: 'analyzed' | 'skipped'
  skip_reason?: string
  method: string
  channel_slug: string
  shadow: boolean
  /**
   * The number of recipients found. In shadow mode it is counted too, though nobody is told.
   */
  notified_count: number
  text_excerpt: string
  matches: Match[]
}

/** The departments by slug, and the log with its newest entry first. */
export const routingOf = perWorld(async () => (await import('./seed')).seedRouting())

/** Fields that are missing take their defaults. */
export function readDepartment(fields: Fields): Department {
  const slug = textOf(fields.slug) ?? ''
  const name = textOf(fields.name)?.trim()
  // One to 64 characters, the first a letter or digit: "a-1" passes, "-a" doesn't.
  if (!/^[a-z0-9][a-z0-9-]{0,63}$/.test(slug)) throw new Refusal(400, 'slug 은 소문자/숫자/하이픈만 가능합니다.')
  if (!name) throw new Refusal(400, '부서 이름이 필요합니다.')
  // Only a literal false turns `active` or `ai_enabled` off; a missing value or the text "false"
  // leaves them on.
  return {
    slug,
    name,
    description: textOf(fields.description) ?? '',
    active: fields.active !== false,
    keywords: textsOf(fields.keywords).filter(Boolean),
    ai_enabled: fields.ai_enabled !== false,
    min_confidence: typeof fields.min_confidence === 'number' ? fields.min_confidence : 0.6,
    members: textsOf(fields.members),
    lead_tags: textsOf(fields.lead_tags),
    notify_policy: oneOf(['all'], fields.notify_policy) ?? 'lead',
    priority: oneOf(['low', 'high'], fields.priority) ?? 'normal',
    channel_allowlist: textsOf(fields.channel_allowlist),
    channel_blocklist: textsOf(fields.channel_blocklist),
  }
}
