/*
 * Checks how versions are compared, when a package counts as an update and which prompt it leads
 * to, on a stubbed phone with 1.4.0 installed. A case sets the manifest, the stubbed fetch serves
 * it beside the stamp of the running bundle, and the result of checkApkUpdate goes on to
 * updatePromptKind.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { apkDownloadUrl, checkApkUpdate, compareVersions, updatePromptKind } from './package-update'

/**
 * Hoisted so that the shell exists before the imports are evaluated. Tests change the platform on
 * this same object.
 */
const phone = vi.hoisted(() => {
  const shell = { platform: 'android', plugins: { App: { installedVersion: async () => '1.4.0' } } }
  Reflect.set(globalThis, 'phoneShell', shell)
  return shell
})

let manifest: object | null

beforeEach(() => {
  phone.platform = 'android'
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.endsWith('ota-build.json')) return Response.json({ buildId: 1783911344, commit: 'a1b2c3d' })
    // A 404 makes fetchFresh return undefined, which stands for nothing published.
    return manifest ? Response.json(manifest) : new Response('', { status: 404 })
  })
})

// Missing and unreadable parts count as 0, so 1.2.x equals 1.2.0; 1.10.0 is decided at the second
// place, 10 against 9.
test.each([
  ['1.10.0', '1.9.9', 1],
  ['1.2', '1.2.0', 0],
  ['1.2.x', '1.2.0', 0],
  ['0.9.12', '1.0', -1],
])('version %s compared with %s gives %i', (left, right, order) => {
  expect(compareVersions(left, right)).toBe(order)
})

// The expected pair is the prompt with room for a banner, then without. In the last row 1.4.0 is
// below 1.4.1, so the update is mandatory and the matching commit is not even looked at.
test.each([
  ['nothing published', null, [null, null]],
  ['the installed version', { version: '1.4' }, [null, null]],
  ['a newer version', { version: '1.5.0', min_supported_version: '1.4.0' }, ['banner', null]],
  ['a newer version whose screens run already', { version: '1.5.0', bundle_commit: ' a1b2c3d ' }, [null, null]],
  ['the same, to be installed afresh', { version: '1.5.0', bundle_commit: 'a1b2c3d', requires_reinstall: true }, ['banner', null]],
  ['the end of this version', { version: '1.5.0', bundle_commit: 'a1b2c3d', min_supported_version: '1.4.1' }, ['gate', 'gate']],
])('%s', async (_case, published, prompts) => {
  manifest = published
  const update = await checkApkUpdate()
  expect([updatePromptKind(update), updatePromptKind(update, true)]).toEqual(prompts)
})

test('other phones install nothing from here', async () => {
  phone.platform = 'ios'
  manifest = { version: '2.0.0', min_supported_version: '2.0.0' }
  expect(await checkApkUpdate()).toBeNull()
})

test('the package comes from the release directory', () => {
  expect(apkDownloadUrl({ files: [{ url: 'Parlora-1.5.0.apk' }] })).toMatch(/\/releases\/Parlora-1\.5\.0\.apk$/)
  expect(apkDownloadUrl({ files: [{ url: '' }] })).toMatch(/\/releases\/Parlora-Mobile-latest-arm64\.apk$/)
})
