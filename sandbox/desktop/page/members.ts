import type { Bridge } from '~/platform/bridge/bridge'
import type { createWebBridge } from '~/platform/web-bridge/create-web-bridge'

/**
 * What `namespaces/<name>/page.ts` exports as `members`: it gets `api` as it stands so far and answers what it adds or
 * replaces. To add to a namespace that is there, spread it: `({ mail }) => ({ mail: { ...mail, openMessageWindow } })`.
 */
export type PageMembers = (api: ReturnType<typeof createWebBridge>) => Partial<Bridge>
