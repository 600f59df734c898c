import { useEffect } from 'react'
import { closeAbout, useAbout } from '~/foundation/window/about'
import { AboutDialog } from './AboutDialog'

/** The About dialog as every screen opens it. */
export function AboutOverlay() {
  const isOpen = useAbout((state) => state.isOpen)
  // It does not outlast the user's session.
  useEffect(() => closeAbout, [])
  return <AboutDialog open={isOpen} onClose={closeAbout} />
}
