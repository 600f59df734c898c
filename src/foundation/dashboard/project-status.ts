/*
 * Turns a pipeline stage or a free-text status into a colour family, and the family into a badge
 * class or a chart colour. Stages are matched as exact keys, statuses by the words found in them.
 * Badge and chart agree because both go through the same family lookup.
 */
import { tagTones } from '~/foundation/kit/marks/Tag'
import { chartColors } from './tones'

export { pipelineStages } from '~/platform/bridge/tool-records/proposals'

type Family = keyof typeof chartColors

function stageFamily(stage: string | null | undefined): Family {
  switch (stage) {
    case 'won':
      return 'emerald'
    case 'negotiating':
      return 'violet'
    case 'proposing':
      return 'sky'
    case 'lost':
      return 'rose'
    default:
      return 'slate'
  }
}

export const stageBadgeClass = (stage: string | null | undefined) => tagTones[stageFamily(stage)]
export const stageColor = (stage: string | null | undefined) => chartColors[stageFamily(stage)]

/** The words that people write into a project's status, the first that occurs deciding. */
type StatusWords = readonly (readonly [RegExp, Family])[]

/**
 * The order counts: "진행 완료" matches the first two rows and must end as emerald, not sky.
 */
const progressWords: StatusWords = [
  [/완료|발행/, 'emerald'],
  [/진행/, 'sky'],
  [/예정/, 'amber'],
]
const contractWords: StatusWords = [
  [/작성완료/, 'emerald'],
  [/직계약/, 'indigo'],
  [/가수주/, 'amber'],
]

function statusFamily(words: StatusWords, status: string | null | undefined): Family {
  // A missing status is tested as empty text, which matches no pattern here, so it ends as slate.
  return words.find(([word]) => word.test(status ?? ''))?.[1] ?? 'slate'
}

export const statusBadgeClass = (status: string | null | undefined) => tagTones[statusFamily(progressWords, status)]
export const statusColor = (status: string | null | undefined) => chartColors[statusFamily(progressWords, status)]
export const contractBadgeClass = (status: string | null | undefined) => tagTones[statusFamily(contractWords, status)]
export const contractColor = (status: string | null | undefined) => chartColors[statusFamily(contractWords, status)]
