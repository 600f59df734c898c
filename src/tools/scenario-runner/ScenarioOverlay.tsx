import { useEffect } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useScenarioEngine } from './engine/window-engine'
import { hasTraces } from './scenarios/digital-signage/traces-key'
import { useSlideLinks } from './slide-links/use-slide-links'
import { isLeading } from './snapshot'

const AcademySlide = onDemand(async () => (await import('~/tools/academy/AcademySlide')).AcademySlide, 'piece')
const ControlBar = onDemand(async () => (await import('./control-bar/ControlBar')).ControlBar, 'piece')
const SpotlightOverlay = onDemand(async () => (await import('./spotlight/SpotlightOverlay')).SpotlightOverlay, 'piece')

/** A run may have ended with the window that was here before. */
async function cleanUpAfterRuns(): Promise<void> {
  if (hasTraces()) await (await import('./scenarios/digital-signage/traces')).removeLeftovers()
}

/** Accompanies an interactive scenario through the main window, and shows there what a presentation points at. */
export function ScenarioOverlay() {
  const pointed = useSlideLinks()
  useEffect(() => void cleanUpAfterRuns().catch((failure) => console.warn('[scenario-runner] clean-up', failure)), [])
  return (
    <>
      {pointed && <SpotlightOverlay active target={pointed.target} instruction={pointed.caption} label="발표 중 · 지금 여기를 보세요" />}
      <RunOverlay />
    </>
  )
}

function RunOverlay() {
  const { engine, snapshot } = useScenarioEngine()
  if (!isLeading(snapshot)) return null
  const { activeSlide, activeTarget, activeInstruction, awaiting, steps, currentStepIndex } = snapshot
  if (activeSlide) return <AcademySlide engine={engine} snapshot={snapshot} title={steps[currentStepIndex]?.title} />
  return (
    <>
      <SpotlightOverlay
        active={Boolean(activeInstruction)}
        target={activeTarget}
        instruction={activeInstruction}
        // What is only to be confirmed asks for no click.
        label={awaiting === 'confirm' ? '안내' : undefined}
      />
      <ControlBar engine={engine} snapshot={snapshot} />
    </>
  )
}
