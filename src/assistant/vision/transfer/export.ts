/*
 * Gathers the listed projects and items into one versioned snapshot and saves it as JSON or as
 * Markdown. Building and saving are separate steps, so one snapshot can serve both formats without
 * a second read.
 */
import { saveTextFile } from '~/foundation/files/save-file'
import type { PluginContext } from '~/foundation/plugins/context'
import { listVisionItems } from '../data/items'
import { listVisionProjects } from '../data/projects'
import { nowIso, type VisionItem, type VisionProject } from '../data/records'
import { visionToMarkdown } from './markdown'

/** The whole roadmap. Its JSON is what the import takes. */
export interface VisionExport {
  /**
   * The import compares this strictly with 1, so a change of the shape has to be made on both
   * sides.
   */
  version: 1
  exported_at: string
  projects: VisionProject[]
  items: VisionItem[]
}

export async function buildVisionExport(ctx: PluginContext): Promise<VisionExport> {
  const projects = await listVisionProjects(ctx)
  // The fields are evaluated in order: the time is taken after the projects are read and before
  // the items are.
  return { version: 1, exported_at: nowIso(), projects, items: await listVisionItems(ctx) }
}

/** The day is that of UTC, as in the file itself. */
const fileName = (ending: string) => `vision-export-${nowIso().slice(0, 10)}.${ending}`

/**
 * The name carries the day of saving, which is taken anew here and not from exported_at.
 */
export const downloadVisionJson = (data: VisionExport): void =>
  saveTextFile(fileName('json'), JSON.stringify(data, null, 2), 'application/json')

export const downloadVisionMarkdown = (data: VisionExport): void => saveTextFile(fileName('md'), visionToMarkdown(data), 'text/markdown')
