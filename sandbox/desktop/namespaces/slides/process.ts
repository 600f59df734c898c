import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'
import type { Desktop } from '../../process/desktop'

/** A link on a slide leads somewhere in the main window. */
export function members({ windows }: Desktop) {
  return {
    navigate: (nav: SlideNav) => windows.main()?.tell('slides.onNavigate', nav),
  }
}
