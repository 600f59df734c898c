/*
 * Lays out the unlocked vault: tabs, folders and settings in a rail, the entry list or the trash
 * beside it, and the detail, editor or a settings dialog on top. It holds the state these parts
 * share, namely tab, folder, selected entry and editor, and passes it down with callbacks.
 * Refreshing works through a counter: whatever changes entries raises it, and the list loads again
 * because the number is part of its key. Detail and editor are not shown together.
 */
import { KeySquare, Lock, RotateCcwKey } from 'lucide-react'
import { useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { useVaultLock } from '../../lock/use-vault-lock'
import { vaultLocked } from '../../lock/vault-lock'
import { entriesChanged } from '../../service'
import { VaultEntryDetail } from '../detail/VaultEntryDetail'
import { VaultEntryEditor } from '../editor/VaultEntryEditor'
import { ChangeMasterPasswordDialog } from '../settings/ChangeMasterPasswordDialog'
import { PinSettingsDialog } from '../settings/PinSettingsDialog'
import { RailButton } from './RailButton'
import { VaultEntryList } from './VaultEntryList'
import { VaultFolderTree } from './VaultFolderTree'
import { VaultTrash } from './VaultTrash'

/**
 * The first two are also passed to the entry list as its scope, so their names must match what it
 * accepts.
 */
type Tab = 'mine' | 'shared' | 'trash'

const tabs: { key: Tab; label: string }[] = [
  { key: 'mine', label: '내것' },
  { key: 'shared', label: '공유됨' },
  { key: 'trash', label: '휴지통' },
]

interface VaultWorkspaceProps {
  ctx: PluginContext
  onLock(): void
}

export function VaultWorkspace({ ctx, onLock }: VaultWorkspaceProps) {
  const { pin } = useVaultLock()
  // Also the React key of the entry list, so going between "mine" and "shared" mounts it anew and
  // clears its search and favourites filter.
  const [tab, setTab] = useState<Tab>('mine')
  // Kept while another tab is open, so the folder is still selected on return. Elsewhere null is
  // passed in its place, since folders apply to "mine" alone.
  const [folderId, setFolderId] = useState<string | null>(null)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  // Null means closed, whereas an object with a null entryId opens the editor for a new entry.
  const [editor, setEditor] = useState<{ entryId: string | null } | null>(null)
  const [settings, setSettings] = useState<'master' | 'pin' | null>(null)
  const [refreshNonce, setRefreshNonce] = useState(0)
  // Counts up from the latest state, so that several calls in one go are not lost.
  const refresh = () => setRefreshNonce((count) => count + 1)
  // Catches changes announced by the service, beside those that the parts below report through
  // their callbacks.
  useSubscription(entriesChanged.listen, refresh)

  const select = (id: string) => {
    setSelectedId(id)
    // Being looked at counts.
    refresh()
  }
  // Refreshes after a save, and also after a cancel if an entry is selected: its detail was taken
  // away while the editor was open and is mounted again now. Giving up a new entry with nothing
  // selected changes nothing and loads nothing.
  const closeEditor = (isSaved?: boolean) => {
    setEditor(null)
    if (isSaved || selectedId) refresh()
  }
  return (
    <div className="@container h-full min-h-0 bg-sheet">
      <div className="flex h-full @max-xl:flex-col">
        <nav
          aria-label="vault 분류"
          className="flex @max-xl:max-h-2/5 @max-xl:w-full w-55 shrink-0 flex-col border-line border-r @max-xl:border-r-0 @max-xl:border-b"
        >
          <div className="px-3 py-2">
            <SegmentedTabs
              label="보관함"
              className="w-full *:flex-1 *:justify-center"
              items={tabs}
              selected={tab}
              onSelect={(next) => {
                setTab(next)
                // The selected entry need not exist in the next tab, so its detail is closed with
                // the switch.
                setSelectedId(null)
              }}
            />
          </div>
          <div className="min-h-0 flex-1 overflow-y-auto">
            {tab === 'mine' && <VaultFolderTree selectedId={folderId} onSelect={setFolderId} />}
          </div>
          <div className="flex @max-xl:flex-row flex-col border-line border-t py-1.5">
            <RailButton icon={<RotateCcwKey size={16} />} onClick={() => setSettings('master')}>
              마스터 비밀번호 변경
            </RailButton>
            <RailButton
              icon={<KeySquare size={16} />}
              {...tooltip(pin.enrolled ? 'PIN 관리 (변경/해제)' : '빠른 잠금 해제용 PIN 등록')}
              onClick={() => setSettings('pin')}
            >
              {pin.enrolled ? 'PIN 관리' : 'PIN 등록'}
            </RailButton>
            <RailButton
              icon={<Lock size={16} />}
              onClick={() => {
                // The owner of this view is told first; the signal for other listeners and the
                // notice to the user follow.
                onLock()
                vaultLocked.send()
                ctx.notify('vault 를 잠갔습니다.', 'info')
              }}
            >
              잠금
            </RailButton>
          </div>
        </nav>
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          {tab === 'trash' ? (
            <VaultTrash onChanged={refresh} />
          ) : (
            <VaultEntryList
              key={tab}
              scope={tab}
              folderId={tab === 'mine' ? folderId : null}
              selectedId={selectedId}
              onSelect={select}
              onCreate={() => setEditor({ entryId: null })}
              refreshNonce={refreshNonce}
            />
          )}
        </div>
      </div>

      {selectedId && !editor && (
        <VaultEntryDetail
          key={selectedId}
          entryId={selectedId}
          onClose={() => setSelectedId(null)}
          onEdit={() => setEditor({ entryId: selectedId })}
          onChanged={refresh}
        />
      )}
      {editor && <VaultEntryEditor entryId={editor.entryId} folderId={tab === 'mine' ? folderId : null} onClose={closeEditor} />}
      {settings === 'master' && (
        <ChangeMasterPasswordDialog
          onClose={(isChanged) => {
            // Closes in either case; the notice appears only when the dialog reports that the
            // password was really changed.
            setSettings(null)
            if (isChanged) ctx.notify('마스터 비밀번호가 변경되었습니다.', 'success')
          }}
        />
      )}
      {settings === 'pin' && <PinSettingsDialog onClose={() => setSettings(null)} />}
    </div>
  )
}
