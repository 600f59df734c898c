/*
 * Keeps the table of releases in step with the package version and in falling order of version and
 * date.
 */
import { expect, test } from 'vitest'
import { version } from '../../../package.json'
import { compareVersions } from '../live-update/package-update'
import { releaseNotes } from './release-notes'

test('the table begins with this version and goes back in time', () => {
  expect(releaseNotes[0]?.version).toBe(version)
  for (const [place, older] of releaseNotes.slice(1).entries()) {
    // `slice(1)` shifts the places by one, so the same place in the full table holds the next
    // newer record.
    const newer = releaseNotes[place]
    expect(newer && compareVersions(newer.version, older.version), older.version).toBe(1)
    // Dates written year first compare correctly as text; two releases may share a day.
    expect(newer && newer.date >= older.date, older.version).toBe(true)
  }
})
