/** Particles that change with the last sound of the word before them, as [after a consonant, after a vowel]. */
const pairs: readonly (readonly [string, string])[] = [
  ['이', '가'],
  ['을', '를'],
  ['은', '는'],
  ['과', '와'],
  ['으로', '로'],
  ['이나', '나'],
  ['이랑', '랑'],
  ['이라', '라'],
  ['이에요', '예요'],
  ['이요', '요'],
]

/** How the names of digits end, for words such as "3" or "B2". */
const digitFinals = ['ㅇ', 'ㄹ', '', 'ㅁ', '', '', 'ㄱ', 'ㄹ', 'ㄹ', '']

function lastSound(word: string): string {
  const last = word.replace(/[^가-힣0-9A-Za-z]+$/u, '').slice(-1)
  if (/[0-9]/.test(last)) return digitFinals[Number(last)] ?? ''
  if (/[lmnr]/i.test(last)) return 'ㄴ'
  const code = last.charCodeAt(0) - 0xac00
  if (Number.isNaN(code) || code < 0 || code > 11171) return ''
  const final = code % 28
  if (final === 0) return ''
  return final === 8 ? 'ㄹ' : 'ㄴ'
}

/** "부산" with "이" stays "부산이", "성수" with "이" becomes "성수가". */
export function withParticle(word: string, particle: string): string {
  const pair = pairs.find(([first]) => first === particle)
  if (!pair) return word + particle
  const sound = lastSound(word)
  const soft = sound === '' || (particle === '으로' && sound === 'ㄹ')
  return word + (soft ? pair[1] : pair[0])
}
