import { execFileSync } from 'node:child_process'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** Chromium without a browser's own interface, which a test never sees: it takes half the processor time. */
export const headlessShell = 'chromium-headless-shell'

/** The Chromium on this machine: the one named by CHROMIUM, else the first on the path, the preferred ones before the usual. */
export function findBrowser(...preferred) {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const name of [...preferred, ...names]) {
    try {
      return execFileSync('sh', ['-c', 'command -v "$0"', name], { encoding: 'utf8' }).trim()
    } catch {
      // Not on the path; try the next name.
    }
  }
  return undefined
}

export const missingBrowser =
  'The browser tests need Chromium: install it (Debian: sudo apt-get install chromium fonts-noto-color-emoji) or name it in the variable CHROMIUM.'

/** A machine that has just started may still be installing packages of its own. */
const packageManagerWaitS = 300

function runAptGet(...args) {
  const command = process.getuid?.() === 0 ? ['apt-get'] : ['sudo', '-n', 'apt-get']
  const env = { ...process.env, LC_ALL: 'C' }
  execFileSync(command[0], [...command.slice(1), ...args], { env, stdio: ['ignore', 'ignore', 'pipe'] })
}

/** Unlike an installation, this does not wait for its turn by itself. */
function updatePackageLists() {
  const end = Date.now() + packageManagerWaitS * 1000
  for (;;) {
    try {
      return runAptGet('update')
    } catch (failure) {
      const isBusy = String(failure.stderr).includes('Could not get lock')
      if (!isBusy || Date.now() > end) throw failure
      execFileSync('sleep', ['2'])
    }
  }
}

/**
 * Finds the browser or installs it from the system's packages, and answers whether there is one now. A machine without a
 * browser has no emoji either, and reactions would be empty boxes.
 */
export function ensureBrowser() {
  if (findBrowser(headlessShell)) return true
  try {
    console.log('Installing Chromium and an emoji typeface …')
    updatePackageLists()
    const patience = `DPkg::Lock::Timeout=${packageManagerWaitS}`
    runAptGet('install', '-y', '--no-install-recommends', '-o', patience, 'chromium', headlessShell, 'fonts-noto-color-emoji')
  } catch {
    // The caller says what is missing.
  }
  return findBrowser(headlessShell) !== undefined
}
