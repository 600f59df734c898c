import { isDesktopHost, isPhoneShell } from '~/platform/bridge/host'
import type { NativeCapability, PluginEntry, PluginManifest, RegisteredPlugin } from './manifest'
import type { PluginPlatform } from './requirement-labels'

/** What runs this page. */
export const hostPlatform: PluginPlatform = isDesktopHost ? 'desktop' : isPhoneShell ? 'mobile' : 'web'

/** Plugins that need the desktop host for what it can do with the device. */
const nativeCapabilityPlugins: Record<string, NativeCapability[]> = {
  'android-mirror': ['androidMirror', 'multiWindow'],
  'screen-capture': ['desktopCapturer', 'multiWindow'],
  'screen-share': ['screenShareSend', 'desktopCapturer', 'multiWindow'],
  'ip-scanner': ['localScan'],
  'ssh-terminal': ['sshLocal'],
  'password-manager': ['multiWindow'],
  'mdns-browser': ['localScan'],
  'niimbot-printer': ['bluetooth'],
  'voice-call': ['multiWindow'],
}

/** Plugins that run everywhere in principle, but are not made for every host. */
const pluginPlatformOverrides: Record<string, PluginPlatform[]> = {
  'digital-signage': ['desktop', 'web'],
  'employee-performance': ['desktop', 'web'],
  'scenario-runner': ['desktop'],
  'rtsp-player': ['desktop'],
  vision: ['desktop'],
  bookmark: ['desktop'],
  'business-card': ['desktop'],
  'color-picker': ['desktop'],
  'file-vault': ['desktop'],
  'shared-inventory': ['desktop'],
}

type Placed = Pick<PluginEntry, 'id' | 'platforms' | 'requiresDesktopHost'>

function pluginPlatforms({ id, platforms, requiresDesktopHost }: Placed): PluginPlatform[] {
  if (platforms?.length) return platforms
  if (requiresDesktopHost || id in nativeCapabilityPlugins) return ['desktop']
  return pluginPlatformOverrides[id] ?? ['desktop', 'web', 'mobile']
}

export function isPluginAvailableOn(plugin: Placed, platform: PluginPlatform): boolean {
  return pluginPlatforms(plugin).includes(platform)
}

/** Fills in where a plugin runs and what it needs there; what the manifest says itself stays. */
export function normalizeManifest(manifest: PluginManifest): RegisteredPlugin {
  const platforms = pluginPlatforms(manifest)
  const requiresDesktopHost = manifest.requiresDesktopHost ?? !platforms.includes('web')
  const nativeCapabilities = manifest.nativeCapabilities ?? (requiresDesktopHost ? nativeCapabilityPlugins[manifest.id] : undefined)
  return { ...manifest, platforms, requiresDesktopHost, nativeCapabilities }
}
