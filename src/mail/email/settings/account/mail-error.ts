import { errorMessage } from '~/platform/bridge/errors'

/** What the host, the mail service and the REST client each put in front, in the order in which they are taken off. */
const prefixes = [/^Error invoking remote method '[^']*':\s*/i, /^Error:\s*/i, /^메일:\s*/, /^HTTP \d+:\s*/]

export function cleanMailError(text: string | null | undefined): string {
  return prefixes.reduce((rest, prefix) => rest.replace(prefix, ''), text ?? '').trim()
}

export const mailFailureText = (failure: unknown): string => cleanMailError(errorMessage(failure))
