/*
 * Reads and writes the history of prints in the `print_jobs` table. A finished or failed print
 * goes in through `recordPrintJob`; the lists leave out its scene, which `printedScene` fetches by
 * id when it is needed.
 */
import { numberOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { labelDatabase } from '../../labels/store/label-database'
import type { PrintProgress, PrintRequest } from '../printing/print-run'

const readPrintJob = recordOf({
  id: numberOf,
  width_mm: 0,
  height_mm: 0,
  density: 3,
  quantity: 1,
  dither_algo: '',
  /** "done" or "error"; older ones may be "cancelled". */
  status: '',
  started_at: 0,
  printer_id: optional(textOf),
  template_id: optional(numberOf),
  thumbnail_png: optional(textOf),
  error_msg: optional(textOf),
})
export type PrintJobRecord = Read<typeof readPrintJob>

/**
 * Also read by the history dialog, to tell when a list may have been cut.
 */
export const mostListedJobs = 500

/** The newest first. The labels themselves, which may hold large pictures, are left out. */
export const listPrintJobs = (templateId?: number) =>
  labelDatabase.rows(
    readPrintJob,
    `SELECT id, width_mm, height_mm, density, quantity, dither_algo, status, started_at, printer_id, template_id, thumbnail_png, error_msg
      FROM print_jobs ${templateId === undefined ? '' : 'WHERE template_id = ?'} ORDER BY started_at DESC, id DESC LIMIT ?`,
    [...(templateId === undefined ? [] : [templateId]), mostListedJobs],
  )

/**
 * Counts the whole table, so it can exceed what a list holds.
 */
export const countPrintJobs = async () =>
  (await labelDatabase.row(recordOf({ count: 0 }), 'SELECT count(*) AS count FROM print_jobs'))?.count ?? 0

/** The printed `LabelScene`. */
export const printedScene = async (id: number) =>
  (await labelDatabase.row(recordOf({ scene_json: '' }), 'SELECT scene_json FROM print_jobs WHERE id = ?', [id]))?.scene_json ?? ''

export const removePrintJob = (id: number) => labelDatabase.remove('print_jobs', id)

/** Whose print it was: the printer, and the template that was open. */
export interface PrintOrigin {
  printerId: string | undefined
  templateId: number | undefined
}

/**
 * Writes one row after the print has ended. Any phase but "done" is stored as "error" and gets no
 * `completed_at`.
 */
export async function recordPrintJob(request: PrintRequest, outcome: PrintProgress, { printerId, templateId }: PrintOrigin): Promise<void> {
  const { scene, density, quantity, dither } = request
  const isDone = outcome.phase === 'done'
  // Read once, so that both times fit together: at 10000 a finished print is stored as 7000 to
  // 10000.
  const now = Date.now()
  // An empty preview is stored as null, not as an empty picture.
  await labelDatabase.insert('print_jobs', {
    printer_id: printerId,
    template_id: templateId,
    scene_json: JSON.stringify(scene),
    thumbnail_png: outcome.previewDataUrl || null,
    width_mm: scene.width_mm,
    height_mm: scene.height_mm,
    density,
    quantity,
    dither_algo: dither,
    status: isDone ? 'done' : 'error',
    error_msg: outcome.error,
    // A print takes about that long.
    started_at: now - 3000,
    completed_at: isDone ? now : null,
  })
}
