/*
 * Runs the import rules over the scripts and door lists below `src`, prints each fault and sets
 * exit code 1 if there are some.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { findImportFaults } from './doors'

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((name) => /(\.tsx?|doors\.txt)$/.test(name))
  .map((name) => `src/${name.replaceAll('\\', '/')}`)

const faults = findImportFaults(new Map(files.map((file) => [file, readFileSync(file, 'utf8')])))
for (const fault of faults) console.error(fault)
if (faults.length > 0) process.exitCode = 1
