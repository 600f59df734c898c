/*
 * Checks that `ErrorBoundary` swaps only the failing child for its fallback and tries again when
 * `resetKey` changes.
 */
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ErrorBoundary } from './ErrorBoundary'

function Row({ text }: { text: string }) {
  if (text.startsWith('bad')) throw new Error(text)
  return text
}

test('a row that fails costs its own place only, until its record changes', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const list = (text: string) => (
    <p>
      above
      <ErrorBoundary fallback="-" resetKey={text}>
        <Row text={text} />
      </ErrorBoundary>
    </p>
  )
  const { container, rerender } = render(list('first'))
  // 'bad too' throws again after its reset, so the fallback returns. ' mended' starts with a space
  // because it directly follows 'above' in the text content.
  const shown = ['bad', 'bad too', ' mended'].map((text) => {
    rerender(list(text))
    return container.textContent
  })
  expect(shown).toEqual(['above-', 'above-', 'above mended'])
})
