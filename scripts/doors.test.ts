/*
 * Checks `findImportFaults` against a small project held in memory, so no case depends on the real
 * sources. Each case adds one file to that project, named from `src`, and looks at the faults of
 * the whole. The first table holds what must pass, the second what must be reported.
 */
import { expect, test } from 'vitest'
import { findImportFaults } from './doors'

const manifest = 'export const manifest = {}\n'
/**
 * Must be free of faults by itself: a door listed here without its script would add a fault to
 * every case.
 */
const project = {
  'src/mail/doors.txt': '# A comment\nopen-mail\nreader/Reader  on demand\n',
  'src/mail/open-mail.ts': '',
  'src/mail/reader/Reader.tsx': '',
  'src/mail/email/index.tsx': manifest,
}
/**
 * The case's file is spread last, so it would replace a project file of the same path.
 */
const faultsWith = (file: string, text: string) => findImportFaults(new Map(Object.entries({ ...project, [`src/${file}`]: text })))

// An on-demand door may be named by a type import or opened with `import()`; the second table has
// the same door refused to a static import.
test.each([
  ['work/a.ts', "import { a } from '~/mail/open-mail'"],
  ['work/a.ts', "import { a } from '~/foundation/kit/a'\nimport { b } from '../platform/bridge/b'\nimport { c } from 'react'"],
  ['work/a.ts', "import type { Props } from '~/mail/reader/Reader'\nconst load = () => import('~/mail/reader/Reader')"],
  ['mail/a.ts', "import { a } from '~/mail/reader/Reader'"],
  ['shell/plugins/modules.ts', "import * as email from '~/mail/email'"],
])('%s may say %j', (file, text) => {
  expect(faultsWith(file, text)).toEqual([])
})

test.each([
  ['work/a.ts', "import {\n  a,\n  type B,\n} from '~/mail/inside'", 'not a door of mail'],
  ['work/a.ts', "export * from '../mail/inside'", 'not a door'],
  ['work/a.ts', "import type { A } from '~/work/../mail/inside'", 'not a door'],
  ['work/a.ts', "import '~/mail/inside.css'", 'not a door'],
  ['work/a.ts', "const load = () => import(\n  '~/mail/inside'\n)", 'not a door'],
  ['work/a.ts', "import.meta.glob('../mail/*.ts')", 'not a door'],
  ['work/a.ts', "new Worker(new URL('../mail/worker.ts', import.meta.url))", 'not a door'],
  ['work/a.test.ts', "vi.mock('~/mail/inside')", 'not a door'],
  ['work/a.ts', "import { manifest } from '~/mail/email'", 'not a door'],
  ['main.tsx', "import { a } from '~/platform/rest'", 'not a door of platform'],
  ['work/a.ts', "import { Reader } from '~/mail/reader/Reader'", 'on demand only'],
  ['work/tasks/deep/a.ts', "import { a } from '../../../platform/rest'", 'through the bridge'],
  ['work/a.ts', "import { a } from '~/shell/zoom'", 'downwards'],
  ['platform/a.ts', "import { a } from '~/mail/open-mail'", 'downwards'],
  ['foundation/a.ts', "import { a } from '../platform/rest'", 'downwards'],
  ['platform/bridge/a.ts', "import { a } from '../rest'", 'downwards'],
  ['work/a.test.ts', "import { a } from '../../sandbox/server/world'", 'outside src'],
  ['work/tasks/index.tsx', `import { View } from './View'\n${manifest}`, 'loads its code on demand'],
  ['work/tasks/index.tsx', `${manifest}export function more() {}`, 'manifest only'],
  ['work/doors.txt', 'gone', 'there is no src/work/gone'],
])('%s may not say %j', (file, text, fault) => {
  // The list must hold exactly one fault, so a case that breaks two rules at once fails even if
  // the expected words are among them.
  expect(faultsWith(file, text)).toEqual([expect.stringContaining(fault)])
})
