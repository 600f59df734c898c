/*
 * Works out a printer's model from its advertised name or from its own reply about its type.
 */
import { printableText } from './replies'

const namedModels = /^(D11|D110|D101|B1|B18|B21|B203|B3S|JC|H1S|Z1|T8S)(?=[-_\s]|$)/i
/**
 * The separator is required: "b21s-77" gives "B21S", but a bare "Printer" gives nothing.
 */
const anyPrefix = /^[a-z][a-z0-9]{1,5}(?=[-_\s])/i

/** Printers advertise themselves as "D110-A1B2". */
export function modelFromDeviceName(name: string | undefined): string | undefined {
  return (name?.match(namedModels) ?? name?.match(anyPrefix))?.[0].toUpperCase()
}

const modelsByType: Record<number, string> = { 1: 'B1', 2: 'B18', 3: 'B21', 4: 'D11', 5: 'D110', 6: 'B203' }

export function modelFromDeviceType(reply: Uint8Array): string | undefined {
  const [type] = reply
  if (type === undefined) return undefined
  const text = printableText(reply)
  // One printable byte still counts as a code: 0x31 gives "Niimbot (0x31)", not "1".
  if (text && text.length > 1) return text
  return modelsByType[type] ?? `Niimbot (0x${type.toString(16)})`
}
