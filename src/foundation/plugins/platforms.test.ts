/*
 * Checks how `normalizeManifest` fills in platforms and host needs, and that a plugin without
 * platforms is offered on mobile.
 */
import { expect, test } from 'vitest'
import type { PluginManifest } from './manifest'
import { isPluginAvailableOn, normalizeManifest } from './platforms'
import { samplePlugin } from './testing/sample-plugin'

// Each case holds its name, what the manifest declares and what must come out. Three cases share
// the id ssh-terminal: undeclared it gets desktop and `sshLocal`, while a declared platform list
// or capability replaces the one from the tables.
test.each<[string, Partial<PluginManifest>, Partial<PluginManifest>]>([
  ['a manifest that says nothing runs everywhere', {}, { platforms: ['desktop', 'web', 'mobile'], requiresDesktopHost: false }],
  ['an empty list says nothing', { id: 'digital-signage', platforms: [] }, { platforms: ['desktop', 'web'], requiresDesktopHost: false }],
  ['its own list wins over every table', { id: 'ssh-terminal', platforms: ['web'] }, { platforms: ['web'], requiresDesktopHost: false }],
  ['a phone-only plugin counts as needing a host', { platforms: ['mobile'] }, { requiresDesktopHost: true }],
  ['a device function needs the desktop', { id: 'ssh-terminal' }, { platforms: ['desktop'], nativeCapabilities: ['sshLocal'] }],
  ['desktop without a device function', { id: 'bookmark' }, { requiresDesktopHost: true, nativeCapabilities: undefined }],
  [
    'what it declares itself stays',
    { id: 'ssh-terminal', requiresDesktopHost: true, nativeCapabilities: ['multiWindow'] },
    { platforms: ['desktop'], nativeCapabilities: ['multiWindow'] },
  ],
])('%s', (_, manifest, expected) => {
  // `toMatchObject` compares only the fields a case names; the phone-only case, for one, checks
  // `requiresDesktopHost` alone.
  expect(normalizeManifest(samplePlugin('any', manifest))).toMatchObject(expected)
})

test('a plugin from outside, which names no platforms, is offered on every host', () => {
  expect(isPluginAvailableOn({ id: 'parking' }, 'mobile')).toBe(true)
})
