import { fileURLToPath } from 'node:url'
import type { Context } from '../../context'
import { servePage } from '../../page'

/** The client's typeface for the sandbox's own pages, since the machine may have none with Korean letters. */
export function routes({ app }: Context): void {
  servePage(app, '/typeface/', fileURLToPath(new URL('../../../../node_modules/pretendard/dist/web/variable', import.meta.url)))
}
