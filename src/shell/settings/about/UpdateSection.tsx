/*
 * Lets the user check for a new version, install a downloaded one and switch automatic checks on
 * or off. What it shows follows the status from `useUpdateStatus`: `updateLine` turns its state
 * into a text and says whether a check makes sense now. The buttons only start work at the host,
 * and its progress comes back through that same status.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { requestInstall } from '~/shell/updates/install-request'
import { useUpdateStatus } from '~/shell/updates/update-status'
import { updateLine } from './update-line'

/** New versions of the installed application. */
export function UpdateSection() {
  const { data: status, update } = useUpdateStatus()
  // The answer of the check is not used here. Where the host has no `api.update`, the call does
  // nothing.
  const check = useAction(async () => api.update?.check(), { onFailure: (failure) => console.error('[settings]', failure) })
  const [isRestarting, setIsRestarting] = useState(false)
  // Shared by both buttons, so a check and an installation cannot be started over each other from
  // here.
  const isBusy = check.isBusy || isRestarting

  // No status means that none has arrived; a disabled one means that the host does not update
  // itself. React needs the same hooks in every render, so all of them stand above this return.
  if (!status || status.disabled) {
    const text = status ? '개발 모드 또는 비활성 환경 — 자동 업데이트 비활성' : '상태 확인 중…'
    return (
      <SettingsSection title="업데이트">
        <SettingsNote muted>{text}</SettingsNote>
      </SettingsSection>
    )
  }

  const { text, canCheck } = updateLine(status.state, status.currentVersion)
  // The host is told first and the known status changed afterwards, so after a failure the switch
  // still shows what is really set.
  const setAutoCheck = async (isOn: boolean) => {
    try {
      await api.update?.setAutoCheck(isOn)
      update((known) => ({ ...known, autoCheckEnabled: isOn }))
    } catch (failure) {
      console.error('[settings]', failure)
    }
  }
  const install = async () => {
    // Set before the request, so that a second press cannot start another installation.
    setIsRestarting(true)
    // When it works, the host restarts the application, perhaps before it can answer.
    const refused = await requestInstall().then(
      ({ ok }) => !ok,
      () => false,
    )
    // Only a clear refusal frees the button. A rejected request may mean that the application is
    // already going down, so it stays busy then.
    if (refused) setIsRestarting(false)
  }

  // While a version lies ready, `canCheck` is false: the check button is disabled and the install
  // button appears beside it.
  return (
    <SettingsSection title="업데이트">
      <SettingsToggleRow
        label="자동 업데이트"
        description={text}
        value={status.autoCheckEnabled}
        onChange={(isOn) => void setAutoCheck(isOn)}
      />
      <SettingsRow stack>
        <SettingsLabel
          label={
            <span className="font-normal text-soft">
              현재 버전 <strong className="text-ink">{status.currentVersion}</strong>
            </span>
          }
        />
        <div className="flex shrink-0 gap-2">
          <Button disabled={isBusy || !canCheck} onClick={() => void check.run()}>
            지금 확인
          </Button>
          {status.state.kind === 'downloaded' && (
            <Button variant="primary" className="bg-emerald-600 enabled:hover:bg-emerald-700" busy={isBusy} onClick={() => void install()}>
              지금 재시작하여 설치
            </Button>
          )}
        </div>
      </SettingsRow>
    </SettingsSection>
  )
}
