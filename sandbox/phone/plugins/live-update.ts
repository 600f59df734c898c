/*
 * Lists and downloads bundles through the sandbox's server and chooses which one the app starts
 * with, either at once or from its next start.
 */
import type { PageBundle, PhonePlugins } from '~/platform/bridge/phone-shell'
import { proveStartPage, startAnewWith, startWith } from '../app-life'

const addressOf = (id: string) => `bundles/${id}/`

async function answerOf<Answer>(response: Promise<Response>): Promise<Answer> {
  const answer = await response
  // `fetch` does not reject for an error status, so the server's text is thrown here.
  if (!answer.ok) throw new Error(await answer.text())
  return answer.json()
}

/** Its native side, which downloads bundles, checks them and keeps them, runs in the sandbox's server. */
export const LiveUpdate: PhonePlugins['LiveUpdate'] = {
  // Without this report the next start gives the bundle up for the installed page.
  reportStarted: async () => proveStartPage(),
  listBundles: () => answerOf<PageBundle[]>(fetch('bundles')),
  download: (address, version) =>
    answerOf<PageBundle>(
      fetch('bundles', { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify({ address, version }) }),
    ),
  switchTo: async (id) => startAnewWith(addressOf(id)),
  useFromNextStart: async (id) => startWith(addressOf(id)),
}
