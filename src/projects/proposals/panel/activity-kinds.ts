/**
 * Maps each kind of proposal activity to the translation key of its name.
 */
export const activityKindNames = {
  meeting: 'projects.proposals.kindMeeting',
  call: 'projects.proposals.kindCall',
  visit: 'projects.proposals.kindVisit',
  quote: 'projects.proposals.kindQuote',
  doc: 'projects.proposals.kindDoc',
  etc: 'projects.proposals.kindEtc',
} as const
