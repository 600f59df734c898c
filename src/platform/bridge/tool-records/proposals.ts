import {
  idOf,
  listOf,
  numberOrNull,
  oneOf,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeTextOf,
} from '../json-fields'

/** In the pipeline, waiting for the ERP, and followed as a project. */
const proposalLifecycles = ['proposal', 'pending', 'active'] as const
export type ProposalLifecycle = (typeof proposalLifecycles)[number]

/** In the order of the pipeline. */
export const pipelineStages = ['lead', 'proposing', 'negotiating', 'won', 'lost'] as const
export type ProposalStage = (typeof pipelineStages)[number]

/** A sales opportunity. Texts that are not known are empty. */
export const readProposal = recordOf({
  proposal_code: idOf,
  name: '',
  channel_slug: textOrNull,
  stage: orElse(oneOf(pipelineStages), 'lead'),
  lifecycle: orElse(oneOf(proposalLifecycles), 'proposal'),
  client: '',
  /** In won. */
  expected_amount: 0,
  /** In percent. */
  win_probability: 0,
  /** As it was entered. */
  expected_close: '',
  pm: '',
  owner_name: '',
  description: '',
  approval_state: orElse(oneOf(['approved', 'unconfirmed']), 'unconfirmed'),
  approver_role: orElse(oneOf(['executive', 'team_lead']), null),
  approver_name: '',
  /** Who asked for it to become a project, when and why. */
  advanced_by_name: '',
  advanced_at: orElse(timeTextOf, ''),
  advance_note: '',
  promoted: false,
  promoted_project_code: '',
  created_at: orElse(timeTextOf, ''),
})
export type ProposalRecord = Read<typeof readProposal>

export const readProposalList = recordOf({
  proposals: listOf(readProposal),
  facets: recordOrDefaults({ stages: listOf(recordOf({ value: textOf, count: 0 })) }),
})
export type ProposalList = Read<typeof readProposalList>

export const proposalActivityKinds = ['meeting', 'call', 'visit', 'quote', 'doc', 'etc'] as const
export type ProposalActivityKind = (typeof proposalActivityKinds)[number]

/** A piece of sales work done for a proposal. */
export const readProposalActivity = recordOf({
  id: idOf,
  kind: orElse(oneOf(proposalActivityKinds), 'etc'),
  body: '',
  /** The day as it was typed. */
  occurred_at: '',
  author_tag: '',
  author_name: '',
  created_at: orElse(timeTextOf, ''),
  edited: false,
  deleted: false,
})
export type ProposalActivity = Read<typeof readProposalActivity>

const readSumsByName = listOf(recordOf({ name: '', count: 0, amount: 0 }))

export const readProposalStats = recordOf({
  total: 0,
  expectedAmount: 0,
  won: 0,
  lost: 0,
  /** In percent; null while nothing is decided. */
  winRate: numberOrNull,
  unconfirmed: 0,
  approved: 0,
  byStage: listOf(recordOf({ value: textOf, count: 0, amount: 0 })),
  byOwner: readSumsByName,
  byPm: readSumsByName,
  topProposals: listOf(readProposal),
  /** False when the server withholds the executive view. */
  exec_view: true,
})
export type ProposalStats = Read<typeof readProposalStats>
