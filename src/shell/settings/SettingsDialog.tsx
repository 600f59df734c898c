/*
 * Shows the settings in a dialog, with the list of tabs beside the page of the selected one. The
 * selection is held here and starts at the account; the list reports a choice through `onSelect`,
 * and `SettingsTabPage` turns it into a page. When the dialog itself is closed, `close` first
 * decides what becomes of the unsaved drafts and then tells the owner.
 */
import { useRef, useState } from 'react'
import { endDrafts } from '~/foundation/drafts/drafts'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { AboutSettings } from './about/AboutSettings'
import { AccountSettings } from './account/AccountSettings'
import { GeneralSettings } from './general/GeneralSettings'
import { NotificationSettings } from './notifications/NotificationSettings'
import { useAnnounceOpenSettings } from './open-settings'
import { type SettingsTab, SettingsTabList } from './SettingsTabList'
import { SkillsSettings } from './skills/SkillsSettings'

/**
 * The import runs only when `onDemand` calls this function, so the page's module need not be
 * loaded to open the dialog. The function resolves to the component itself, not to its module. The
 * two below work alike.
 */
const IncomingWebhookSettings = onDemand(
  async () => (await import('~/channels/integrations/IncomingWebhookSettings')).IncomingWebhookSettings,
)
const FeedIntegrationSettings = onDemand(
  async () => (await import('~/channels/integrations/FeedIntegrationSettings')).FeedIntegrationSettings,
)
const DepartmentRoutingSettings = onDemand(
  async () => (await import('~/org/department-routing/DepartmentRoutingSettings')).DepartmentRoutingSettings,
)

interface SettingsDialogProps {
  onClose(): void
}

/** Where the user changes how the application behaves. Every change is saved as it is made. */
export function SettingsDialog({ onClose }: SettingsDialogProps) {
  const [tab, setTab] = useState<SettingsTab>('account')
  // The panel on display, which `close` searches for a form that is being saved.
  const page = useRef<HTMLDivElement>(null)
  useAnnounceOpenSettings()
  // With it, what stands unsaved in the forms of its tabs is given up, but not while one is being saved, which may fail.
  const close = () => {
    // The selector matches the attribute whatever its value, even "false", so an idle control has
    // to leave `aria-busy` out for the drafts to be ended.
    if (!page.current?.querySelector('[aria-busy]')) endDrafts('settings:')
    onClose()
  }
  // The key on the panel mounts a new element for each tab: the page starts with fresh component
  // state, scrolled to the top, and `page` points to the new panel.
  return (
    <PageDialog title="설정" onClose={close}>
      <div className="flex min-h-0 flex-1 narrow:flex-col">
        <SettingsTabList selected={tab} onSelect={setTab} />
        <div key={tab} ref={page} role="tabpanel" className="min-h-0 min-w-0 flex-1 overflow-y-auto">
          <SettingsTabPage tab={tab} onClose={onClose} />
        </div>
      </div>
    </PageDialog>
  )
}

/**
 * Picks the page for a tab. Only the account page receives `onClose`, since signing out there
 * closes the dialog.
 */
function SettingsTabPage({ tab, onClose }: SettingsDialogProps & { tab: SettingsTab }) {
  switch (tab) {
    case 'account':
      return <AccountSettings onClose={onClose} />
    case 'notifications':
      return <NotificationSettings />
    case 'general':
      return (
        <KitLanguage>
          <GeneralSettings />
        </KitLanguage>
      )
    case 'webhooks':
      return <IncomingWebhookSettings />
    case 'feeds':
      return <FeedIntegrationSettings />
    case 'routing':
      return <DepartmentRoutingSettings />
    case 'skills':
      return <SkillsSettings />
    case 'about':
      return <AboutSettings />
  }
}
