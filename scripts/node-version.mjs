import { readFileSync } from 'node:fs'

// Says at once what would otherwise end in a syntax error of some package. Imported first by what `npm` runs.
const { engines } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))
const [major, minor] = engines.node.match(/\d+/g).map(Number)
const [ownMajor, ownMinor] = process.versions.node.split('.').map(Number)
if (ownMajor < major || (ownMajor === major && ownMinor < minor)) {
  console.error(`This needs Node.js ${major}.${minor} or later; here is ${process.versions.node}.`)
  process.exit(1)
}
