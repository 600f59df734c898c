/*
 * Lays out what can be started: the academy decks first, if there are some, then a section for
 * each group of scenario packs. Within a group the packs are flattened into one grid of cards, and
 * a card's start buttons report to `onStart`.
 */
import type { ReactNode } from 'react'
import { academyDeckList } from '~/tools/academy/registry'
import type { ScenarioRunRow } from '../report/run-store'
import { groupScenarioPacks } from '../scenarios/registry'
import { AcademyDeckList } from './AcademyDeckList'
import { ScenarioCard, type StartScenario } from './ScenarioCard'

interface ScenarioLibraryProps {
  /** Newest first. */
  history: readonly ScenarioRunRow[]
  onStart: StartScenario
}

/**
 * A card's last run is the first match in `history`, which is why the order matters. Runs are
 * matched by scenario id without the pack, so two packs sharing an id would show the same verdict.
 */
export function ScenarioLibrary({ history, onStart }: ScenarioLibraryProps) {
  return (
    <>
      {academyDeckList.length > 0 && (
        <LibrarySection title="교육 발표">
          <AcademyDeckList />
        </LibrarySection>
      )}
      {[...groupScenarioPacks()].map(([group, packs]) => (
        <LibrarySection key={group} title={group}>
          <div className="grid @3xl:grid-cols-2 gap-3">
            {packs.flatMap((pack) =>
              pack.scenarios.map((scenario) => (
                <ScenarioCard
                  key={scenario.id}
                  pack={pack}
                  scenario={scenario}
                  lastRun={history.find(({ scenario_id }) => scenario_id === scenario.id)}
                  onStart={onStart}
                />
              )),
            )}
          </div>
        </LibrarySection>
      ))}
    </>
  )
}

const LibrarySection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section aria-label={title}>
    <h2 className="mb-2 font-semibold text-small text-soft">{title}</h2>
    {children}
  </section>
)
