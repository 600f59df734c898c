import { idOf, numberOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { modelSpec } from '../../labels/printer-models'
import { labelDatabase } from '../../labels/store/label-database'
import { modelFromDeviceName } from '../link/model-names'

const readPrinter = recordOf({
  /** As the platform names the Bluetooth device. */
  id: idOf,
  name: '',
  model: optional(textOf),
  serial: optional(textOf),
  firmware: optional(textOf),
  hardware: optional(textOf),
  label_width_mm: 12,
  label_height_mm: 40,
  /** 1 to 5. */
  default_density: 3,
  default_type: 1,
  paired_at: 0,
  last_used_at: optional(numberOf),
})
export type PrinterRecord = Read<typeof readPrinter>

/** Stands for a printer that tells neither its name nor its model. */
export const unnamedPrinter = 'Niimbot Printer'

const hasOwnName = ({ name, model }: PrinterRecord) => name !== unnamedPrinter && name !== model

/**
 * The platform gives a printer that is granted anew another id, so its name tells it. Only where both are called after their
 * model do different serial numbers tell two printers apart.
 */
function isSamePrinter(one: PrinterRecord, other: PrinterRecord): boolean {
  if (!one.name || one.name !== other.name) return false
  const areTold = !hasOwnName(one) && !hasOwnName(other) && one.serial && other.serial
  return !areTold || one.serial === other.serial
}

/** Finds the rows that are an earlier pairing of a printer used since, each with the row that takes over. */
function findDoubles(printers: PrinterRecord[]): { double: PrinterRecord; kept: PrinterRecord }[] {
  const lastUse = ({ last_used_at, paired_at }: PrinterRecord) => last_used_at ?? paired_at
  const kept: PrinterRecord[] = []
  return printers
    .toSorted((one, other) => lastUse(other) - lastUse(one))
    .flatMap((printer) => {
      const known = kept.find((other) => isSamePrinter(printer, other))
      if (known) return [{ double: printer, kept: known }]
      kept.push(printer)
      return []
    })
}

async function mergeInto(keptId: string, doubleId: string): Promise<void> {
  try {
    await labelDatabase.run('UPDATE print_jobs SET printer_id = ? WHERE printer_id = ?', [keptId, doubleId])
    await labelDatabase.remove('printers', doubleId)
  } catch (failure) {
    console.warn('[niimbot-printer] dedupePrinters 실패', failure)
  }
}

const readAll = () =>
  labelDatabase.rows(readPrinter, 'SELECT * FROM printers ORDER BY last_used_at IS NULL, last_used_at DESC, paired_at DESC')

/** The printers used last come first. Earlier pairings of the same printer go, and leave it their jobs. */
export async function listPrinters(): Promise<PrinterRecord[]> {
  const printers = await readAll()
  const doubles = findDoubles(printers)
  if (doubles.length === 0) return printers
  for (const { double, kept } of doubles) await mergeInto(kept.id, double.id)
  return readAll()
}

/** A printer that is known already keeps its label size and density, and only learns what is new. */
export async function savePairedPrinter(printer: PrinterRecord): Promise<void> {
  const { id, name, model, serial, firmware, hardware, label_width_mm, label_height_mm, default_density, default_type, paired_at } = printer
  await labelDatabase.run(
    `INSERT INTO printers (id, name, model, serial, firmware, hardware, label_width_mm, label_height_mm, default_density, default_type,
      paired_at) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
      ON CONFLICT (id) DO UPDATE SET name = excluded.name, model = COALESCE(excluded.model, model),
      serial = COALESCE(excluded.serial, serial), firmware = COALESCE(excluded.firmware, firmware),
      hardware = COALESCE(excluded.hardware, hardware)`,
    [id, name, model, serial, firmware, hardware, label_width_mm, label_height_mm, default_density, default_type, paired_at],
  )
  const others = (await readAll()).filter((other) => other.id !== id && isSamePrinter(other, printer))
  for (const other of others) await mergeInto(id, other.id)
}

export type PrinterChange = Partial<
  Pick<PrinterRecord, 'model' | 'label_width_mm' | 'label_height_mm' | 'default_density' | 'last_used_at'>
>

export const changePrinter = (id: string, change: PrinterChange) => labelDatabase.update('printers', id, change)

export const removePrinter = (id: string) => labelDatabase.remove('printers', id)

/** What a connected printer's name adds to its row. A row from before there were label sizes has those of its columns, 12 × 40. */
export function learnFromName(deviceName: string | undefined, printer: PrinterRecord | undefined): PrinterChange {
  const model = modelFromDeviceName(deviceName)
  if (!model) return {}
  const { w, h } = modelSpec(model).defaultSize
  const hasSize = printer && !(printer.label_width_mm === 12 && printer.label_height_mm === 40)
  return {
    ...(printer?.model !== model && { model }),
    ...(!hasSize && { label_width_mm: w, label_height_mm: h }),
  }
}
