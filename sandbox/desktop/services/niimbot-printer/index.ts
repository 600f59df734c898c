/*
 * Connects the label designer to the desktop: it has the templates database filled, describes the
 * editor window to open and passes change notices on to the windows.
 */
import { randomUUID } from 'node:crypto'
import type { Database } from 'node-sqlite3-wasm'
import type { Desktop, Service, WindowOrder } from '../../process/desktop'

interface EditorRequest {
  width_mm?: number
  height_mm?: number
  templateId?: number
  model?: string
}

export async function seedDatabase({ world }: Desktop, database: Database): Promise<void> {
  // Imported here so that loading the service does not load the seed module as well.
  const { seedLabels } = await import('./seed')
  await seedLabels(database, world.now())
}

/** Opens the window in which labels are designed, and tells all windows what was saved there. */
export function service({ windows }: Desktop): Service {
  return {
    'open-editor'({ width_mm, height_mm, templateId, model }: EditorRequest): WindowOrder {
      const shown = new URLSearchParams()
      for (const [key, value] of Object.entries({ template_id: templateId, w: width_mm, h: height_mm, model })) {
        // A missing value is left out, and so is a 0 or an empty string.
        if (value) shown.set(key, String(value))
      }
      // Template 7 gets the window name label:7 at each opening, while a label without a template
      // gets a random name and so a window name of its own.
      return { opensWindow: { path: `#niimbot-editor?${shown}`, name: `label:${templateId ?? randomUUID()}`, width: 1280, height: 800 } }
    },
    'notify-change': (change: object) => windows.tell('niimbot.onTemplatesChanged', change),
  }
}
