/*
 * Shows an item's updates in the reverse of their stored order, each with its time, its text and,
 * if it names one, its pull request. The pull request becomes a link only when its address passes
 * the rule for web links.
 */
import { DetailSection } from '~/foundation/kit/page/DetailPanel'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import { linkAddress, webSchemes } from '~/foundation/text/links'
import type { VisionUpdate } from '../data/records'
import { shortTime } from './times'

/** An item's trail of changes, the newest first. */
export function UpdateList({ updates }: { updates: readonly VisionUpdate[] }) {
  // Keys are given before the list is turned round, so an update keeps its key when another is
  // appended: three rows have 2, 1, 0 from the top, and a fourth comes in as 3. The reversal works
  // on the array that map made, not on the item's own.
  return (
    <DetailSection title="진행 이력">
      {updates.length === 0 && <p className="text-muted">아직 변경 없음</p>}
      <ul className="space-y-1">
        {updates
          .map((update, place) => (
            <li key={place} className="flex gap-3">
              <span className="w-30 shrink-0 text-muted text-small leading-5">{shortTime(update.at)}</span>
              <span className="min-w-0 flex-1 text-body">
                {update.delta}
                {update.pr && <PullRequest reference={update.pr} />}
              </span>
            </li>
          ))
          .reverse()}
      </ul>
    </DetailSection>
  )
}

/** Agents and files name them in any form, of which only a web address can be opened. */
function PullRequest({ reference }: { reference: string }) {
  // The check and the link share one rule, so that they can't disagree about an address.
  const rule = { schemes: webSchemes, needsScheme: true }
  return (
    <span className="ml-2 text-small">
      {linkAddress(reference, rule) ? (
        <ExternalLink href={reference} {...rule}>
          PR
        </ExternalLink>
      ) : (
        <span className="text-muted">PR {reference}</span>
      )}
    </span>
  )
}
