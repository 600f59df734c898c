/*
 * Gives each metric status its colours: a tag tone for all four, and a text class that leaves
 * neutral in plain ink.
 */
import { toneClasses } from '~/foundation/dashboard/tones'
import type { TagTone } from '~/foundation/kit/marks/Tag'
import type { ProjectMetric } from '~/platform/bridge/tool-records/projects'

type Status = ProjectMetric['status']

export const statusTones: Record<Status, TagTone> = { good: 'emerald', warning: 'amber', danger: 'rose', neutral: 'indigo' }

/** Only a judged value is coloured. */
export const valueInk = (status: Status) => (status === 'neutral' ? 'text-ink' : toneClasses(status).text)
