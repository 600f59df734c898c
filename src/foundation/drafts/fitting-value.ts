import { isRecord } from '~/platform/bridge/json-fields'

/** Whether the stored value can stand where the given one does; an earlier release may have kept another kind. */
export function fits<Value>(stored: unknown, given: Value): stored is Value {
  if (stored === undefined) return false
  if (given === null || given === undefined || stored === null) return true
  return typeof stored === typeof given && Array.isArray(stored) === Array.isArray(given)
}

/** The stored value, if it fits; a form's record keeps those fields that do. */
export function fittingValue<Value>(stored: unknown, initial: Value): Value {
  if (!fits(stored, initial)) return initial
  if (!isRecord(stored) || !isRecord(initial)) return stored
  const unfit = Object.entries(initial).filter(([name, value]) => !fits(Reflect.get(stored, name), value) && value !== undefined)
  return unfit.length ? { ...stored, ...Object.fromEntries(unfit) } : stored
}
