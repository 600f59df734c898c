/*
 * Renders the pages of the sign-in: the choice of a person, the sign-out under way and a refusal.
 * The choice is one form in which each person is a submit button, so a single press sends the tag.
 * All pages go through one frame with a shared style, and names, roles and reasons are escaped on
 * the way in.
 */
import type { Person } from '../../people/types'
import { canSignIn } from '../company/accounts'
import { escapeHtml, plainPage } from '../plain-page'

const style = `
  body { margin: 0; background: #f5f7fa; color: #1e293b; font: 13px/20px "Pretendard Variable", Pretendard, system-ui, sans-serif; word-break: keep-all }
  main { max-width: 880px; margin: 0 auto; padding: 48px 16px 32px }
  .mark { width: 48px; height: 48px; margin: 0 auto 16px; border-radius: 12px; background: #4f46e5; color: #fff; font-size: 24px; font-weight: 700; line-height: 48px; text-align: center }
  h1 { margin: 0; color: #0f172a; font-size: 28px; line-height: 36px; letter-spacing: -0.02em; text-align: center }
  p { margin: 4px 0 32px; color: #5b687c; text-align: center }
  h2 { margin: 24px 0 8px; color: #475569; font-size: 12px; font-weight: 500; line-height: 18px }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(270px, 1fr)); gap: 8px; margin: 0; padding: 0; list-style: none }
  button { display: flex; width: 100%; font: inherit; text-align: left; cursor: pointer; align-items: center; gap: 12px; padding: 10px 12px; border: 1px solid #d2d9e3; border-radius: 8px; background: #fff; color: inherit }
  button:hover { background: #f8fafc }
  button:focus-visible { outline: 2px solid #4f46e5; outline-offset: 2px }
  .avatar { flex: none; width: 36px; height: 36px; border-radius: 50%; background: #e8eaf8; color: #434a8c; font-weight: 600; line-height: 36px; text-align: center }
  strong { display: block; color: #0f172a; font-size: 14px; font-weight: 600 }
  small { color: #5b687c; font-size: 12px; line-height: 18px }
`

const page = (content: string) => plainPage({ title: 'BVT 통합 로그인', style, content: `<main>${content}</main>` })

/** The given name of a Korean, else the first letters of the names. */
function initialsOf(name: string): string {
  // 한지우 gives 지우. A name with other characters keeps the first one of each word, at most two: Anna
  // Maria Lopez becomes AML and then AM.
  return /^[가-힣]+$/.test(name) ? name.slice(-2) : name.replace(/(\S)\S*\s*/g, '$1').slice(0, 2)
}

/**
 * The button's name, person, is the field that the provider's interaction route requires. A
 * missing team or role is dropped before joining, so no separator is left dangling.
 */
function personButton({ tag, name, role, team }: Person): string {
  return `<li><button name="person" value="${escapeHtml(tag)}">
    <span class="avatar" aria-hidden="true">${escapeHtml(initialsOf(name))}</span>
    <span><strong>${escapeHtml(name)}</strong><small>${escapeHtml([team, role].filter(Boolean).join(' · '))}</small></span></button></li>`
}

/**
 * An empty group leaves out its heading as well. The title goes in as it is, so it must be text
 * that needs no escaping.
 */
function group(title: string, people: Person[]): string {
  return people.length > 0 ? `<h2>${title}</h2><ul>${people.map(personButton).join('')}</ul>` : ''
}

/** Signing in is choosing who to be: the company is fictional, so nobody has a password. */
export function loginPage(people: Person[]): string {
  // The provider applies the same canSignIn test when it looks up an account, so nobody is offered
  // here whom it would turn away.
  const present = people.filter(canSignIn)
  return page(`<div class="mark" aria-hidden="true">P</div><h1>BVT 통합 로그인</h1><p>누구로 로그인할까요?</p><form method="post">
    ${group(
      '직원',
      present.filter((person) => person.kind === 'internal'),
    )}
    ${group(
      '외부 사용자',
      present.filter((person) => person.kind === 'external'),
    )}</form>`)
}

/** Ends the provider's session without asking: the user has already chosen to sign out. */
export function leavingPage(form: string): string {
  // The provider's form ends the session only when it carries logout, which a button would
  // normally send. The hidden field takes its place, and the form's own fields stay untouched.
  const answer = form.replace('</form>', '<input type="hidden" name="logout" value="yes"></form>')
  // The script stands after the form, so the form exists when it runs, and forms[0] is the
  // provider's because this page has no other.
  return page(`<p>로그아웃하는 중…</p>${answer}<script>document.forms[0].submit()</script>`)
}

/**
 * The reason is an error's message and may repeat parts of the request, hence the escaping.
 */
export function refusalPage(reason: string): string {
  return page(`<h1>로그인할 수 없습니다</h1><p>${escapeHtml(reason)}</p>`)
}
