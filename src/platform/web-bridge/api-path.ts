import { routePath } from '~/foundation/server/route-path'

/** A path of the server's interface, written from below "/api/v1"; each value filled in stays one step of it. */
export function apiPath(steps: TemplateStringsArray, ...values: (string | number)[]): string {
  return `/api/v1${routePath(steps, ...values)}`
}
