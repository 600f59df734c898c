import type { ComponentType, ReactNode } from 'react'
import type { HostCapability } from '~/platform/bridge/host'
import type { PluginContext } from './context'
import type { PluginCategory } from './labels'
import type { PluginPermission, PluginPlatform } from './requirement-labels'

/** A device function that only the desktop host gives. */
export type NativeCapability = Exclude<HostCapability, 'nativeNotifications'>

/** What a tool says about itself. The `index` of its folder exports it as `manifest`. */
export interface PluginManifest {
  /** In kebab-case. Also the name of its folder, and the key of its grant, its storage and the last location. */
  id: string
  name: string
  /** One line after the name in the header. */
  description: string
  /** Three numbers with dots. What the user has allowed holds for one version. */
  version: string
  category: PluginCategory
  /** 14 px wide. */
  icon: ReactNode
  /** What the user is asked to allow before the first use. */
  permissions: PluginPermission[]
  /** Wrap it in `onDemand`: every window loads all manifests at start. */
  view: ComponentType<{ ctx: PluginContext }>
  /** Covers the view while it is open. */
  settingsView?: ComponentType<{ ctx: PluginContext; onClose(): void }>
  apiVersion: '1.0'
  defaultEnabled: boolean
  beta?: boolean
  /** Left out of the tools list, and not reopened at start. It still opens when asked for by its id. */
  hidden?: boolean
  /** The view renders its own header, and closes itself with `ctx.navigation.closePlugin`. */
  customHeader?: boolean
  /** The channel that gets its results unless the user chooses another. */
  publishesTo?: string
  /** The tools list calls `launch` instead of showing the view. */
  launchMode?: 'window'
  launch?(): void
  requiresDesktopHost?: boolean
  /** Named in the notice of hosts that can't run it. */
  nativeCapabilities?: NativeCapability[]
  /** Where it runs. Without them the tables of `platforms.ts` decide. */
  platforms?: PluginPlatform[]
  /** Only those who hold this right find it in the tools list. */
  requiredPermission?: string
}

/** A built-in plugin, with the places where it runs filled in. */
export type RegisteredPlugin = PluginManifest & Required<Pick<PluginManifest, 'platforms' | 'requiresDesktopHost'>>

/** A line of the tools list: a built-in plugin or an installed one from outside, whose category may be any text. */
export type PluginEntry = Omit<PluginManifest, 'category' | 'permissions' | 'apiVersion' | 'defaultEnabled'> & {
  category: string
  permissions: string[]
  author?: string
}
