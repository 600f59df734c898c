import { expect, test } from 'vitest'
import { redactSecrets, redactText } from './redaction'

const block = (kind: string, body: string) => `-----BEGIN ${kind}PRIVATE KEY-----\n${body}\n-----END ${kind}PRIVATE KEY-----`
const webToken = ['eyJhbGciOiJIUzI1NiJ9', 'eyJzdWIiOiIxMjM0In0', 'c2lnbmF0dXJl-_x'].join('.')

test.each([
  ['Authorization: Bearer abc.DEF-1~2==', 'Authorization: Bearer ‹redacted:bearer›'],
  [`cat ${block('OPENSSH ', 'b3Bl')} && ${block('', 'MIIE')}`, 'cat ‹redacted:private-key› && ‹redacted:private-key›'],
  [`key ${'AKIA'}ABCDEFGHIJKLMNOP`, 'key ‹redacted:aws-key›'],
  [`${'ghp_'}abcdefghij0123456789XY ok`, '‹redacted:github-token› ok'],
  [`session_${webToken} for me`, 'session_‹redacted:jwt› for me'],
  ['password=pass', 'password=‹redacted:kv›'],
  ['API_KEY : "a1b2", next', 'API_KEY : "‹redacted:kv›", next'],
  ['{"password":"hunter2","user":"dev"}', '{"password":"‹redacted:kv›","user":"dev"}'],
  ['token="never closed', 'token="never closed'],
  ['git clone https://dev:s3cret@git.example/a', 'git clone https://dev:‹redacted:url-cred›@git.example/a'],
  ['uname -a; ls 1.2.3', 'uname -a; ls 1.2.3'],
])('%j', (text, redacted) => {
  expect(redactText(text)).toBe(redacted)
})

test('texts are found wherever they are, and everything else stays', () => {
  expect(redactSecrets({ exitCode: 0, ok: true, none: null, lines: ['pwd: x', ['secret=y']] })).toEqual({
    exitCode: 0,
    ok: true,
    none: null,
    lines: ['pwd: ‹redacted:kv›', ['secret=‹redacted:kv›']],
  })
})

test.each(['eyJ', 'eyJeyJabc.', '-----BEGIN PRIVATE KEY-----', 'Bearer ', 'token="', "token:'", '//a:b', 'a'])(
  'a megabyte of %j takes no time to speak of',
  (piece) => {
    const text = piece.repeat(Math.ceil(1_000_000 / piece.length))
    const start = performance.now()
    redactText(text)
    expect(performance.now() - start).toBeLessThan(4000)
  },
)
