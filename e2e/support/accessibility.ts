import { AxeBuilder } from '@axe-core/playwright'
import { expect, type Frame, type Page } from '@playwright/test'

/** The client's own page: the window's, or the one that the phone shell shows as its app. */
export const clientPage = (page: Page): Frame => page.frame('app') ?? page.mainFrame()

/** Whatever axe-core finds against WCAG 2.1 A and AA in the client, or in the part that the selector names. */
export async function accessibilityFindings(page: Page, selector = 'html'): Promise<string[]> {
  const findings = await findingsNow(page, selector)
  // Something may have begun to fade in while axe was looking.
  return findings.length > 0 ? findingsNow(page, selector) : findings
}

async function findingsNow(page: Page, selector: string): Promise<string[]> {
  const client = clientPage(page)
  // What is still fading in has less contrast than it is going to have. Spinners and what follows the scrolling never end.
  await client.waitForFunction(() =>
    document
      .getAnimations()
      .filter(({ timeline, effect }) => timeline === document.timeline && effect?.getTiming().iterations !== Infinity)
      .every(({ playState }) => playState !== 'running'),
  )
  const inClient = (part: string) => (client === page.mainFrame() ? part : ['#app', part])
  // axe would wait for ever in a frame that runs no script, such as a mail's; what that holds is not ours anyway.
  const scriptless = 'iframe[sandbox]:not([sandbox~="allow-scripts"])'
  const { violations } = await new AxeBuilder({ page })
    .include(inClient(selector))
    .exclude(inClient(scriptless))
    .options({ resultTypes: ['violations'] })
    .withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'])
    // All frames are of one origin, and without this each look opens a window to sum up in.
    .setLegacyMode()
    .analyze()
  return violations.flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}

export async function expectAccessible(page: Page, selector?: string): Promise<void> {
  expect(await accessibilityFindings(page, selector), 'What axe-core finds').toEqual([])
}
