/*
 * Shows the skills the host lists, installs one on request and unfolds one row at a time. The list
 * comes through `useLoad` and is read again after each installation, since the row's state depends
 * on what the host then answers. Manifests take another way: they are fetched from the server when
 * a row is first opened and kept by skill name for as long as the page is mounted.
 */
import { RotateCw } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { fetchSkillManifest, type SkillManifest } from './manifest'
import { SkillRow } from './SkillRow'

/** What the toast says after an installation. */
function installedText(name: string, { version, commands }: { version: string; commands?: number }): string {
  const text = `'${name}' v${version} 설치 완료`
  // Without commands, or with 0 of them, the tail is left out. 'parlora-reports' with 3 commands
  // gives "/reports 등 슬래시 명령 3개": the prefix is cut only at the start of the name.
  return commands ? `${text} — /${name.replace(/^parlora-/, '')} 등 슬래시 명령 ${commands}개` : text
}

/** Skills of the command-line assistant, which the server publishes and the host installs on this machine. */
export function SkillsSettings() {
  // Empty as long as the store has no settings; both the address shown and the manifest requests
  // are built on it.
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  const { data, error, reload } = useLoad('skills', () => api.skills.list(), {
    errorText: (failure) => errorMessage(failure) || '목록을 불러오지 못했습니다',
  })
  // Three cases hang on this value: undefined shows the spinner, an empty list the note, anything
  // else the rows. A failure counts as an empty list so that the spinner stops, and the note
  // checks `error` again so that only the strip speaks.
  const skills = error ? [] : data
  // One name for the whole list, so opening a row closes the one that was open.
  const [openSkill, setOpenSkill] = useState<string | null>(null)
  const [manifests, setManifests] = useState<Record<string, SkillManifest>>({})

  const install = async (name: string) => {
    // If the installation fails, neither the toast nor the reload happens, and the rejection goes
    // on to the row through the promise that `onInstall` returns.
    toast(installedText(name, await api.skills.install(name)), 'success', { title: '스킬 설치됨' })
    await reload()
  }
  const toggle = async (name: string) => {
    setOpenSkill(openSkill === name ? null : name)
    // `openSkill` is still the value from before this press, so equality means the row has just
    // been closed. A manifest already kept is not fetched again.
    if (openSkill === name || manifests[name]) return
    const manifest = await fetchSkillManifest(serverUrl, name)
    // Built on the latest state, because another skill's manifest may have arrived during the
    // wait; spreading `manifests` from this render would drop it.
    setManifests((known) => ({ ...known, [name]: manifest }))
  }

  return (
    <SettingsPage
      title="스킬"
      description="Claude Code 스킬을 서버에서 내 컴퓨터(~/.claude)에 설치합니다. 슬래시 명령도 함께 설치돼 Claude Code 에서 바로 쓸 수 있습니다."
    >
      <div className="flex items-center justify-between gap-4">
        <code className="min-w-0 truncate font-mono text-muted text-small">{serverUrl}/skills</code>
        <Button variant="plain" onClick={() => void reload()}>
          <RotateCw size={14} />
          새로고침
        </Button>
      </div>
      {error && <ErrorStrip text={error} />}
      <SettingsSection>
        {!skills && (
          <SettingsNote muted>
            <Spinner />
            불러오는 중…
          </SettingsNote>
        )}
        {skills?.length === 0 && !error && <SettingsNote muted>설치 가능한 스킬이 없습니다.</SettingsNote>}
        {skills?.map((skill) => (
          <SkillRow
            key={skill.name}
            skill={skill}
            isOpen={openSkill === skill.name}
            manifest={manifests[skill.name]}
            onToggle={() => void toggle(skill.name)}
            onInstall={() => install(skill.name)}
          />
        ))}
      </SettingsSection>
    </SettingsPage>
  )
}
