/*
 * Decides what stands in a plugin's place and moves between these states as the grant changes. The
 * checks run in order: is the plugin known, can this host run it, has the grant been read, and
 * does it cover version and permissions. Only then is the plugin's view mounted. The grant record
 * is the state that links the parts: consenting stores a new one, revoking sets it to null, and
 * either leads ShownPlugin to choose again.
 */
import { type ReactNode, useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { Loading } from '~/foundation/kit/states/Loading'
import type { RegisteredPlugin } from '~/foundation/plugins/manifest'
import { hostPlatform, isPluginAvailableOn } from '~/foundation/plugins/platforms'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { findPlugin } from '~/foundation/plugins/registry'
import type { PluginGrant } from '~/platform/bridge/namespaces/plugins'
import { isGrantValid, usePluginGrant } from './grant'
import { PluginErrorBoundary } from './PluginErrorBoundary'
import { PluginHeader } from './PluginHeader'
import { PluginPermissionDialog } from './PluginPermissionDialog'
import { PluginPlatformNotice } from './PluginPlatformNotice'

interface PluginHostProps {
  pluginId: string
  onClose?(): void
}

/** Shows one built-in plugin, if this host can run it and the user allows what it asks for. */
export function PluginHost({ pluginId, onClose }: PluginHostProps) {
  // Another plugin starts afresh: neither a grant nor an error of the one before it counts.
  return <ShownPlugin key={pluginId} pluginId={pluginId} onClose={onClose} />
}

function ShownPlugin({ pluginId, onClose }: PluginHostProps) {
  const load = usePluginGrant(pluginId)
  // Three cases must be kept apart: undefined means not read yet or failed to read, null means
  // nothing was allowed, and a record still has to pass isGrantValid.
  const { data: grant, setData: setGrant } = load
  const plugin = findPlugin(pluginId)
  if (!plugin) return <PluginHostNote>플러그인을 찾을 수 없습니다: {pluginId}</PluginHostNote>

  const plainHeader = <PluginHeader manifest={plugin} onClose={onClose} />
  // Comes before the grant checks, so nobody is asked to allow a plugin that cannot run here.
  if (!isPluginAvailableOn(plugin, hostPlatform)) {
    return (
      <PluginFrame header={plainHeader}>
        <PluginPlatformNotice manifest={plugin} platform={hostPlatform} />
      </PluginFrame>
    )
  }
  // A plugin with its own header gets none from the host while loading, which avoids a bar that
  // vanishes once it runs. After an error the plain header does appear, since the plugin is not
  // there to draw its own.
  if (grant === undefined) {
    return (
      <PluginFrame header={(!plugin.customHeader || load.error !== undefined) && plainHeader}>
        <Loaded load={load} placeholder={<Loading text="불러오는 중" />}>
          {() => null}
        </Loaded>
      </PluginFrame>
    )
  }
  // An outdated grant ends up here too, but with isFirst false: the user sees a note and opens the
  // dialog by its button.
  if (!isGrantValid(grant, plugin)) {
    return (
      <PluginFrame header={plainHeader}>
        <PluginConsent plugin={plugin} isFirst={grant === null} onGrant={setGrant} onClose={onClose} />
      </PluginFrame>
    )
  }
  return <RunningPlugin plugin={plugin} onRevoked={() => setGrant(null)} onClose={onClose} />
}

interface PluginConsentProps {
  plugin: RegisteredPlugin
  /** Nothing was ever allowed, so the question comes by itself, and the plugin closes when the user refuses. */
  isFirst: boolean
  onGrant(grant: PluginGrant): void
  onClose?(): void
}

function PluginConsent({ plugin, isFirst, onGrant, onClose }: PluginConsentProps) {
  // Set by the button in the note. It matters only when isFirst is false, as a first request opens
  // the dialog regardless.
  const [isAsked, setIsAsked] = useState(false)
  return (
    <>
      <PluginHostNote>
        이 플러그인을 사용하려면 권한이 필요합니다.{' '}
        <button type="button" className="font-semibold text-accent-ink hover:underline" onClick={() => setIsAsked(true)}>
          권한 요청
        </button>
      </PluginHostNote>
      <PluginPermissionDialog
        manifest={plugin}
        open={isAsked || isFirst}
        onGrant={async () => onGrant(await api.plugin.permissions.grant(plugin.id, plugin.version, plugin.permissions))}
        onDeny={() => {
          // Closes the dialog for a renewed request and leaves the note with its button. For a
          // first request isFirst still holds it open, so leaving is up to onClose.
          setIsAsked(false)
          if (isFirst) onClose?.()
        }}
      />
    </>
  )
}

interface RunningPluginProps {
  plugin: RegisteredPlugin
  onRevoked(): void
  onClose?(): void
}

/**
 * Keeps the header and the revoke dialog outside the error boundary, so a crashed plugin can still
 * be closed or lose its permissions. While settings are open the main view stays mounted beneath
 * them and keeps its state, but inert stops it from taking focus or clicks.
 */
function RunningPlugin({ plugin, onRevoked, onClose }: RunningPluginProps) {
  const [isSettingsOpen, setIsSettingsOpen] = useState(false)
  const [isRevoking, setIsRevoking] = useState(false)
  const context = createPluginContext(plugin)
  // The capital letters are needed: JSX reads a lower-case tag as an HTML element.
  const { view: View, settingsView: SettingsView } = plugin
  // False for a plugin with its own header, which React renders as nothing. Such a plugin gets no
  // close, settings or revoke button from here.
  const header = !plugin.customHeader && (
    <PluginHeader
      manifest={plugin}
      onOpenSettings={SettingsView && (() => setIsSettingsOpen(true))}
      onRevokePermissions={() => setIsRevoking(true)}
      onClose={onClose}
    />
  )
  return (
    <PluginFrame header={header}>
      <PluginErrorBoundary pluginId={plugin.id}>
        <div className="h-full" inert={isSettingsOpen}>
          <View ctx={context} />
        </div>
        {isSettingsOpen && SettingsView && (
          <div className="absolute inset-0 z-10 overflow-y-auto bg-sheet">
            <SettingsView ctx={context} onClose={() => setIsSettingsOpen(false)} />
          </div>
        )}
      </PluginErrorBoundary>
      <ConfirmDialog
        open={isRevoking}
        onClose={() => setIsRevoking(false)}
        variant="danger"
        title="권한 회수"
        description={
          <>
            <b>{plugin.name}</b> 의 모든 권한을 회수합니다.
            <br />
            다음에 이 플러그인을 사용할 때 권한을 다시 요청하게 됩니다.
          </>
        }
        confirmLabel="권한 회수"
        onConfirm={async () => {
          // Must succeed before onRevoked runs. If the call fails, the grant on screen stays as it
          // was; if it succeeds, the grant becomes null, this component goes away and the first
          // request appears at once.
          await api.plugin.permissions.revoke(plugin.id)
          onRevoked()
        }}
      />
    </PluginFrame>
  )
}

/**
 * The relative box is what the settings layer fills with its absolute position, so that layer
 * covers the content but not the header.
 */
function PluginFrame({ header, children }: { header: ReactNode; children: ReactNode }) {
  return (
    <div className="flex h-full flex-col">
      {header}
      <div className="relative min-h-0 flex-1">{children}</div>
    </div>
  )
}

/** A small line in the middle of the area. */
function PluginHostNote({ children }: { children: ReactNode }) {
  return <p className="grid h-full place-content-center p-6 text-center text-muted text-small">{children}</p>
}
