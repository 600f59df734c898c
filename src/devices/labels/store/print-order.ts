import { pause } from '~/foundation/async/pacing/pause'
import { minuteMs } from '~/foundation/dates/durations'
import { readLocalJson, removeLocal } from '~/foundation/storage/local-storage'
import { writeUserLocal } from '~/foundation/store/user-change'
import { numberOf, recordOf } from '~/platform/bridge/json-fields'
import { printerPluginId } from './label-database'
import { tellTemplateSaved } from './templates'

const orderKey = 'parlora.label-print-order'
const readOrder = recordOf({ templateId: numberOf, at: numberOf })

/** An open label tool takes an order at once. */
const takingMs = 500
/** Nobody expects a print any more that was asked for so long ago. */
const orderLastsMs = 10 * minuteMs

/** The template that the designer wants printed, for the label tool that asks first. */
export function takePrintOrder(): number | undefined {
  const order = readOrder(readLocalJson(orderKey))
  removeLocal(orderKey)
  return order && Date.now() - order.at < orderLastsMs ? order.templateId : undefined
}

/** Has a saved template printed by the label tool, which is opened unless it is open. */
export async function orderPrint(templateId: number): Promise<void> {
  writeUserLocal(orderKey, JSON.stringify({ templateId, at: Date.now() }))
  await tellTemplateSaved(templateId, true)
  await pause(takingMs)
  if (readLocalJson(orderKey)) await api.openAppWindow?.({ kind: 'plugin', arg: printerPluginId })
}
