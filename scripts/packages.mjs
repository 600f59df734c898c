import { execFileSync, spawn } from 'node:child_process'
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
  execFileSync('npm', ['install', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  })
  writeFileSync(mark, wanted())
}

/** Runs a command that an installed package brings; rejects when it fails. */
export function runTool(name, ...args) {
  const tool = spawn(join(root, 'node_modules/.bin', name), args, {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  })
  return new Promise((resolve, reject) => {
    tool.once('error', reject)
    tool.once('exit', (code) => (code === 0 ? resolve() : reject(new Error(`${name} ended with code ${code}.`))))
  })
}
