/*
 * Keeps the suite from the start of the run and counts its tests' outcomes at the end.
 */
import type { FullResult, Reporter, Suite } from '@playwright/test/reporter'

/** Ends the run with one plain line that any tool can read. */
export default class ClosingLine implements Reporter {
  private suite: Suite | undefined

  onBegin(_config: unknown, suite: Suite): void {
    this.suite = suite
  }

  onEnd(_result: FullResult): void {
    const outcomes = this.suite?.allTests().map((test) => test.outcome()) ?? []
    const skipped = outcomes.filter((outcome) => outcome === 'skipped').length
    const failed = outcomes.filter((outcome) => outcome === 'unexpected').length
    // A flaky test, which passed on a retry, counts as passed, since only skipped and unexpected
    // outcomes are subtracted.
    console.log(`${outcomes.length - skipped - failed} passed, ${failed} failed${skipped ? `, ${skipped} skipped` : ''}`)
  }
}
