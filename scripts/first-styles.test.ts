/*
 * Runs `divideStyles` on small hand-written sheets against one made-up script and compares the
 * resulting text exactly.
 */
import { expect, it } from 'vitest'
import { divideStyles } from './first-styles.ts'

const script = `h('p',{className:"flex hover:bg-hover w-1/2 group"});x?"2xl:p-4":'narrow:hidden'`
const rule = (selector: string) => `${selector}{color:red}`

// The digit case reads `\32 ` as hexadecimal 32, the character 2, and drops the space, so the
// class becomes `2xl:p-4`, a word of the script.
it.each([
  ['flex', '.flex'],
  ['a variant', String.raw`.hover\:bg-hover:hover`],
  ['a fraction', String.raw`.w-1\/2`],
  ['a name that begins with a digit', String.raw`.\32 xl\:p-4`],
  ['one of a list', '.grid,.flex'],
  ['no class at all', 'html[data-narrow] p'],
  ['what must not be there', '.flex:not(.grid)'],
])('the first screen keeps %s', (_name, selector) => {
  expect(divideStyles(rule(selector), script).first).toBe(rule(selector))
})

it('leaves out what the first script does not name, with the queries around it', () => {
  const styles = `@layer a,b;@media (width>1px){${rule('.grid')}}${rule('.group .grid')}@keyframes turn{to{rotate:1turn}}`
  expect(divideStyles(styles, script)).toEqual({ first: '@layer a,b;@keyframes turn{to{rotate:1turn}}', all: styles })
})

it('loads the typeface once, with the first sheet', () => {
  const face = '@font-face{font-family:A}'
  expect(divideStyles(`@layer base{${face}}${rule('.flex')}`, script)).toEqual({
    first: `@layer base{${face}}${rule('.flex')}`,
    all: rule('.flex'),
  })
})
