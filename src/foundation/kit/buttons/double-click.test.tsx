import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { Button } from './Button'
import { IconButton } from './IconButton'

/** Each press puts another button in the place of the pressed one. */
function Steps({ kind: Kind }: { kind: typeof IconButton | typeof Button }) {
  const [step, setStep] = useState(1)
  return (
    <Kind key={step} label={`${step}`} aria-label={`${step}`} onClick={() => setStep(step + 1)}>
      {step}
    </Kind>
  )
}

test.each([Button, IconButton])('the second click of a double click leaves alone the button that the first has put there', (kind) => {
  render(<Steps kind={kind} />)
  const click = (detail: number) => fireEvent.click(screen.getByRole('button'), { detail })
  const shownAfter = (details: number[]) => {
    for (const detail of details) click(detail)
    return screen.getByRole('button').textContent
  }
  expect(shownAfter([1, 2])).toBe('2')
  expect(shownAfter([1])).toBe('3')
  // From the keyboard nothing is a double click, and whoever goes on clicking means it.
  expect(shownAfter([0, 0])).toBe('5')
  expect(shownAfter([1, 2, 3])).toBe('7')
})
