import { useEffect } from 'react'
import { createSelectorStore } from '~/foundation/store/selector-store'

const useCover = createSelectorStore(() => ({ isCovered: false }))

/** For the settings: they lie over the roadmap, which stays as it is beneath them. */
export function useCoverRoadmap(): void {
  useEffect(() => {
    useCover.setState({ isCovered: true })
    return () => useCover.setState({ isCovered: false })
  }, [])
}

/** The settings are open, and the keys are not meant for the roadmap. */
export const useIsRoadmapCovered = (): boolean => useCover(({ isCovered }) => isCovered)
