import { onDemand } from '~/foundation/on-demand/on-demand'
import { useScenarioEngine } from './engine/window-engine'

const AcademySlide = onDemand(async () => (await import('~/tools/academy/AcademySlide')).AcademySlide, 'piece')
const ControlBar = onDemand(async () => (await import('./control-bar/ControlBar')).ControlBar, 'piece')
const SpotlightOverlay = onDemand(async () => (await import('./spotlight/SpotlightOverlay')).SpotlightOverlay, 'piece')

/** Accompanies an interactive scenario through the main window. */
export function ScenarioOverlay() {
  const { engine, snapshot } = useScenarioEngine()
  const { runMode, phase, awaiting, activeSlide, activeTarget, activeInstruction, steps, currentStepIndex } = snapshot
  if (runMode !== 'interactive' || (phase !== 'running' && !awaiting)) return null
  if (activeSlide) return <AcademySlide engine={engine} snapshot={snapshot} title={steps[currentStepIndex]?.title} />
  return (
    <>
      <SpotlightOverlay active={Boolean(activeInstruction)} target={activeTarget} instruction={activeInstruction} />
      <ControlBar engine={engine} snapshot={snapshot} />
    </>
  )
}
