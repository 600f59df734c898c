import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = fileURLToPath(new URL('..', import.meta.url))
const mark = `${root}node_modules/.installed`

/** What the installed packages depend on; another text means that something is to be installed. */
const wanted = () => {
  const hash = createHash('sha256').update(process.version)
  for (const file of ['package.json', 'package-lock.json']) hash.update(readFileSync(root + file))
  return hash.digest('hex')
}

/** Installs the project's packages where they are missing or no longer those of the lock file. */
export function ensurePackages() {
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted()) return
  console.log('Installing packages …')
  execFileSync('npm', ['install', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  })
  writeFileSync(mark, wanted())
}

/** Runs a command that an installed package brings; throws when it fails. */
export function runTool(name, ...args) {
  execFileSync(join(root, 'node_modules/.bin', name), args, {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  })
}
