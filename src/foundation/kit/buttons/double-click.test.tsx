/*
 * Checks that the second click of a double click does nothing by accident, whether the first has
 * put another button in its place or has already finished its work on the same one. The clicks
 * carry a made-up `detail`, the browser's count of clicks in a row, which is 0 for the keyboard.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { type SubmitEvent, useState } from 'react'
import { expect, test, vi } from 'vitest'
import { Button } from './Button'
import { noteTouch } from './double-click'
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
  // The 1 leads to step 6. The 2 meets that new button and is dropped, but makes it the last
  // pressed one, so the 3 counts as a click on the same button and leads to 7.
  expect(shownAfter([1, 2, 3])).toBe('7')
})

test('nor does a double tap press it, but two buttons side by side can be tapped as fast', () => {
  render(<Steps kind={Button} />)
  const tap = (detail: number, clientX: number) => {
    // Has to come before the click, which reads the distance noted here. The event is handed over
    // directly and never dispatched.
    noteTouch(new PointerEvent('pointerdown', { clientX }))
    fireEvent(screen.getByRole('button'), new PointerEvent('click', { bubbles: true, pointerType: 'touch', detail }))
  }
  tap(1, 100)
  tap(2, 105)
  expect(screen.getByRole('button').textContent).toBe('2')
  // These taps are 30 pixels apart, more than the 12 that pass for one place, so the second
  // presses the new button. The 5 pixels above did not suffice.
  tap(1, 100)
  tap(2, 130)
  expect(screen.getByRole('button').textContent).toBe('4')
})

test('nor does it send the form that the first has opened', () => {
  const onSubmit = vi.fn((event: SubmitEvent) => event.preventDefault())
  function Opener() {
    const [isOpen, setOpen] = useState(false)
    if (!isOpen) return <Button onClick={() => setOpen(true)}>수정</Button>
    return (
      <form onSubmit={onSubmit}>
        <Button type="submit">저장</Button>
      </form>
    )
  }
  render(<Opener />)
  // The second click meets the submit button. Holding back `onClick` alone would not stop it,
  // since submitting is the browser's default action; `Button` has to prevent that too.
  for (const detail of [1, 2]) fireEvent.click(screen.getByRole('button'), { detail })
  expect(onSubmit).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('button'), { detail: 1 })
  expect(onSubmit).toHaveBeenCalledOnce()
})

test('a double click sets work off once, also when the first click has been carried out before the second', () => {
  const post = vi.fn()
  function Poster() {
    const [isPosting, setPosting] = useState(false)
    const start = () => {
      post()
      setPosting(true)
    }
    return (
      <>
        <Button busy={isPosting} onClick={start}>
          보내기
        </Button>
        <input aria-label="답" onChange={() => setPosting(false)} />
      </>
    )
  }
  render(<Poster />)
  // Clicks, then ends the work as a quick answer would, so that the button is on again before the
  // next click. The value differs each time because React reports no change for an equal one.
  const click = (detail: number) => {
    fireEvent.click(screen.getByRole('button'), { detail })
    fireEvent.change(screen.getByLabelText('답'), { target: { value: `${post.mock.calls.length} ${detail}` } })
  }
  for (const detail of [1, 2]) click(detail)
  expect(post).toHaveBeenCalledTimes(1)
  for (const detail of [1, 1, 0]) click(detail)
  expect(post).toHaveBeenCalledTimes(4)
})
