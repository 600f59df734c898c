/*
 * Gives the console's tests one way to reach its tabs, rows, cards and dialogs. The locators look
 * the page up anew at each use, so a test can assert on the same card before and after a change.
 */
import { button, dialog, openTool, type Place } from '../support/locators'

const consoleName = '조직 · 권한 관리'

export const openConsole = (place: Place) => openTool(place, consoleName)

export const showTab = (place: Place, name: string) =>
  place.getByRole('tablist', { name: '조직 관리' }).getByRole('tab', { name, exact: true }).click()

export const memberRow = (place: Place, name: string) => place.getByRole('grid', { name: '회원 목록' }).getByRole('row', { name })

/**
 * The blanks around the slug keep sales from matching inside a longer slug such as sales-east. The
 * slug goes into the pattern as it is, so it must hold no characters with a meaning there.
 */
export const card = (place: Place, slug: string) =>
  place.getByRole('list', { name: /^(팀|그룹) 목록$/ }).getByRole('button', { name: new RegExp(` ${slug} `) })

/** Opens the member's detail from the members tab. */
export async function openMember(place: Place, name: string) {
  await showTab(place, '회원')
  // The row can hold the name more than once, and a click needs a single target, hence the last
  // exact match.
  await memberRow(place, name).getByText(name, { exact: true }).last().click()
  return dialog(place, name).first()
}

/** Chooses in the people picker that shows this placeholder. */
export async function pickPerson(place: Place, placeholder: string, name: string): Promise<void> {
  await button(place, placeholder).click()
  await place.getByRole('combobox', { name: '사원 이름 또는 아이디 검색...' }).fill(name)
  await place.getByRole('listbox').getByRole('option', { name }).click()
}

export const confirm = (place: Place, question: string | RegExp) => button(dialog(place, question), '확인').click()
