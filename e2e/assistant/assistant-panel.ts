/*
 * Finds the assistant's conversation and context card and puts questions to it, inside whichever
 * window or dialog is given.
 */
import { button, type Place } from '../support/locators'

export const answers = (place: Place) => place.getByRole('log', { name: '대화' })
export const contextCard = (place: Place) => place.getByRole('region', { name: '보고 있는 내용' })

export async function askAssistant(place: Place, question: string): Promise<void> {
  await place.getByRole('textbox', { name: /\(Enter\)/ }).fill(question)
  await button(place, '질문 보내기').click()
}
