/*
 * Builds the record under which a paired printer is stored, from its device name and its answers
 * to questions asked one after another.
 */
import { modelSpec } from '../../labels/printer-models'
import { type PrinterRecord, unnamedPrinter } from '../connection/printers'
import { modelFromDeviceName, modelFromDeviceType } from '../link/model-names'
import type { PrinterClient, PrinterInfoKey } from '../link/printer-client'

/** Asks a newly paired printer who it is. What it does not tell stays open. */
export async function identifyPrinter(client: PrinterClient): Promise<PrinterRecord> {
  const { id, name } = client.device
  const modelOfType = await client.getInfo('DEVICETYPE').then(modelFromDeviceType, () => undefined)
  // The name wins; the reported type counts when the name tells no model.
  const model = modelFromDeviceName(name) ?? modelOfType
  // A failed question leaves its field undefined, so the rest of the record survives.
  const ask = (key: PrinterInfoKey) => client.getInfoString(key).catch(() => undefined)
  const { w, h } = modelSpec(model).defaultSize
  return {
    id,
    name: name || model || unnamedPrinter,
    model,
    serial: await ask('DEVICESERIAL'),
    firmware: await ask('SOFTVERSION'),
    hardware: await ask('HARDVERSION'),
    label_width_mm: w,
    label_height_mm: h,
    default_density: 3,
    default_type: 1,
    paired_at: Date.now(),
  }
}
