import { oneOf } from '~/platform/bridge/json-fields'

const projectColors = ['indigo', 'emerald', 'amber', 'rose', 'sky', 'violet', 'slate'] as const
export type ProjectColor = (typeof projectColors)[number]

const readColor = oneOf(projectColors)

/** The colour to show a project in. An imported one may name a colour that we don't have. */
export const projectColor = (project: { color: string } | undefined): ProjectColor => readColor(project?.color) ?? 'slate'
