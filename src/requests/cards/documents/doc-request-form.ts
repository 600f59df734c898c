/*
 * Holds the shape and defaults of the document request form, the check that allows posting and the
 * conversion to what the server takes.
 */
import { momentFromField } from '~/foundation/dates/local-days'
import { clamp } from '~/foundation/geometry/clamp'
import type { DocRequestMode } from '~/platform/bridge/tool-records/request-cards'

export interface DocRequestForm {
  title: string
  description: string
  mode: DocRequestMode
  /** Kept while the mode is "open". */
  assignees: string[]
  /** Local time, or empty for none. */
  due: string
  allowMultiple: boolean
  maxFiles: number | null
  /** As typed: "pdf, .HWP". */
  kinds: string
}

/**
 * Also replaces an empty or zero limit when the form is sent. Other values are clamped: 80 becomes
 * 50 and -3 becomes 1.
 */
const usualMaxFiles = 10
export const mostFiles = 50

export const emptyDocRequestForm: DocRequestForm = {
  title: '',
  description: '',
  mode: 'assigned',
  assignees: [],
  due: '',
  allowMultiple: true,
  maxFiles: usualMaxFiles,
  kinds: '',
}

/**
 * A title of blanks counts as none.
 */
export const canPost = ({ title, mode, assignees }: DocRequestForm): boolean =>
  title.trim() !== '' && (mode === 'open' || assignees.length > 0)

/**
 * Splits at commas and blanks and drops empty pieces, so "pdf, .HWP" becomes ".pdf" and ".hwp".
 */
const kindsOf = (typed: string): string[] =>
  typed
    .toLowerCase()
    .split(/[,\s]+/)
    .filter(Boolean)
    .map((kind) => (kind.startsWith('.') ? kind : `.${kind}`))

/** The form as the server takes it. */
export function docRequestOf(channel: string, form: DocRequestForm) {
  // When empty, spreading it adds nothing, so the field is left out altogether.
  const description = form.description.trim()
  const kinds = kindsOf(form.kinds)
  return {
    channel,
    title: form.title.trim(),
    ...(description && { description }),
    mode: form.mode,
    assignees: form.mode === 'assigned' ? form.assignees : [],
    due_at: momentFromField(form.due),
    allow_multiple: form.allowMultiple,
    max_files: clamp(form.maxFiles || usualMaxFiles, 1, mostFiles),
    ...(kinds.length > 0 && { allowed_exts: kinds }),
  }
}
