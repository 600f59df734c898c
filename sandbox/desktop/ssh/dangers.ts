/*
 * Tests a command line against a list of shapes and returns the kind of each one that matches; an
 * empty array means no match.
 */
import type { CommandDanger } from '~/platform/bridge/namespaces/desktop/ssh'

/** Looked for in the whole line, so that nothing hides behind "&&". */
const dangers: [kind: string, shape: RegExp][] = [
  ['rm-rf-root', /\brm\s+(?=(?:-\S+\s+)*-\w*[rR])(?=(?:-\S+\s+)*-\w*f)(?:-\S+\s+)+["']?(?:\/|~|\$HOME)["']?\/?\*?(?:\s|;|&|\||$)/],
  ['mkfs', /\bmkfs(?:\.\w+)?\s/],
  ['dd-disk', /\bdd\b.*\bof=\/dev\/(?!null)/],
  ['fork-bomb', /(\S{1,32})\s*\(\)\s*\{\s*\1\s*\|\s*\1\s*&\s*\}\s*;\s*\1/],
  ['chmod-777-root', /\bchmod\s+(?:-\w+\s+)*0?777\s+\/(?:\s|$|bin|boot|etc|lib|sbin|usr|var)/],
]

/**
 * One line can yield several kinds. The expressions have no g flag, so test keeps no position
 * between calls.
 */
export const dangersIn = (command: string): CommandDanger[] => dangers.flatMap(([kind, shape]) => (shape.test(command) ? [{ kind }] : []))
