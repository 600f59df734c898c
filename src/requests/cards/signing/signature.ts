import type { Signature } from '~/platform/bridge/tool-records/request-cards'

const shortestPin = 4

/** What is sent for the typed PIN or name; nothing while that won't do, and for a mode that this client doesn't know. */
export function signatureOf(mode: string, typed: string): Signature | undefined {
  if (mode === 'simple') return {}
  if (mode === 'pin' && typed.length >= shortestPin) return { pin: typed }
  if (mode === 'name' && typed.trim()) return { name: typed.trim() }
}
