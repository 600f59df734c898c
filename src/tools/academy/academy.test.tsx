/*
 * Checks the decks as data and the slide view as a presenter would drive it. The data tests run
 * over the registered decks, so a new deck is covered once it is in the list. The layout and view
 * tests make small slides of their own. In the view test the engine is a set of mocks, so the
 * slide changes through a second render, not through the key press.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, test, vi } from 'vitest'
import { AcademySlide } from './AcademySlide'
import { type Slide, slideLayout } from './deck'
import { deckIcons } from './icons'
import { academyDeckList, getAcademyDeck } from './registry'

const slides = academyDeckList.flatMap((deck) => deck.slides.map((slide) => ({ deck: deck.id, ...slide })))

it.each(slides)('slide "$id" of "$deck" is complete, and each of its icons is drawn', ({ kicker, title, callout, note, items, stages }) => {
  for (const text of [kicker, title, callout, note]) expect(text).toBeTruthy()
  // An icon may be missing on a stage; the empty array makes flatMap drop it.
  const icons = [...(items ?? []), ...(stages ?? [])].flatMap(({ icon }) => icon ?? [])
  // Comparing the leftovers with an empty list makes a failure name the unknown icons.
  expect(icons.filter((icon) => !deckIcons.has(icon))).toEqual([])
})

test('a deck is found by its id only, and its slides differ in theirs', () => {
  // A plain object used as the lookup table would answer 'constructor' with an inherited member.
  expect([getAcademyDeck(''), getAcademyDeck('constructor')]).toEqual([undefined, undefined])
  for (const deck of academyDeckList) expect(new Set(deck.slides.map(({ id }) => id)).size).toBe(deck.slides.length)
})

test('of several kinds of content one decides what a slide looks like', () => {
  const slide: Slide = { id: 'a', title: 'A', bullets: ['x'] }
  const items = [{ icon: 'ai', label: 'x' }]
  expect(
    [slide, { ...slide, items }, { ...slide, items, stages: [{ name: 'x' }] }, { ...slide, items: [], bullets: [] }].map(slideLayout),
  ).toEqual(['points', 'grid', 'flow', 'hero'])
})

test('a scenario is led through its slides by keys and buttons', () => {
  const engine = { next: vi.fn(), back: vi.fn(), skip: vi.fn(), abort: vi.fn() }
  const slide: Slide = { id: 'a', title: 'A', note: '천천히' }
  const show = (index: number, activeSlide = slide) => (
    <AcademySlide engine={engine} snapshot={{ activeSlide, slideProgress: { index, total: 2 } }} title="첫 단계" />
  )
  const { rerender } = render(show(1))
  expect(screen.getByRole('button', { name: '이전' })).toHaveProperty('disabled', true)
  fireEvent.keyDown(window, { key: 'ArrowLeft' })
  expect(engine.back).not.toHaveBeenCalled()
  fireEvent.keyDown(window, { key: 'PageDown' })
  expect(engine.next).toHaveBeenCalledOnce()
  fireEvent.click(screen.getByRole('button', { name: '노트' }))

  // The note was opened on the first slide and is not clicked again, so finding the new text
  // proves that it stays open.
  rerender(show(2, { ...slide, id: 'b', note: '마무리' }))
  expect(screen.getByText('마무리')).toBeTruthy()
  fireEvent.keyDown(window, { key: 'ArrowLeft' })
  expect(engine.back).toHaveBeenCalledOnce()
  fireEvent.click(screen.getByRole('button', { name: '마치기' }))
  // One call from PageDown on the first slide and one from the button on the last.
  expect(engine.next).toHaveBeenCalledTimes(2)
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(engine.abort).toHaveBeenCalledOnce()
})
