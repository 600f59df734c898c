/*
 * Lays out the general settings page from the settings record in the app store and the texts of
 * the current locale. Both go down to the rows as props, and nothing is edited in a copy held
 * here. A toggle gets a patch function that turns the switch position into the fields to save, and
 * the controls show a new value when the store's record changes and the page renders again.
 */
import { useLocale } from '~/foundation/i18n/provider'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { isDesktopHost } from '~/platform/bridge/host'
import { SettingToggle } from '../SettingToggle'
import { AiParserRow } from './AiParserRow'
import { AnalysisRow } from './AnalysisRow'
import { DisplaySection, SignageSection } from './RoomSections'
import { generalTexts } from './texts'
import { LanguageRow, MessageRows, SendKeyRow, ZoomRow } from './ViewRows'

/** How the application behaves. The page speaks the language that is chosen on it. */
export function GeneralSettings() {
  // Looked up at each render, so a choice in LanguageRow rewords the whole page at once, its own
  // row included.
  const texts = generalTexts[useLocale().locale]
  const settings = useAppStore((state) => state.settings)
  // Without a record there is no value to show, so the page stays blank. The check has to come
  // after both hooks, because React needs the same hooks in the same order at every render.
  if (!settings) return null
  // The quick parser counts as on unless the record says false, so a record without that field
  // shows the switch on.
  return (
    <SettingsPage title={texts.title} description={texts.description}>
      <SettingsSection title={texts.languageSection}>
        <LanguageRow texts={texts} />
      </SettingsSection>
      <SettingsSection title={texts.zoomSection}>
        <ZoomRow texts={texts} />
      </SettingsSection>
      <SettingsSection title={texts.sendKeySection}>
        <SendKeyRow texts={texts} />
      </SettingsSection>
      <SettingsSection title={texts.analysisSection}>
        <AnalysisRow texts={texts} />
      </SettingsSection>
      <SettingsSection title={texts.messageSection}>
        <MessageRows texts={texts} settings={settings} />
      </SettingsSection>
      <SettingsSection title={texts.calendarSection}>
        <SettingToggle
          label={texts.quickParser}
          description={texts.quickParserDescription}
          value={settings.calendar_quick_parser_enabled !== false}
          patch={(isOn) => ({ calendar_quick_parser_enabled: isOn })}
        />
        <AiParserRow texts={texts} settings={settings} />
      </SettingsSection>
      {isDesktopHost && (
        <SettingsSection>
          <SettingToggle
            label={texts.launch}
            description={texts.launchDescription}
            value={settings.auto_launch}
            patch={(isOn) => ({ auto_launch: isOn })}
          />
        </SettingsSection>
      )}
      <DisplaySection texts={texts} settings={settings} />
      <SignageSection texts={texts} settings={settings} />
      <SettingsSection title={texts.serverSection}>
        <SettingsRow stack>
          <SettingsLabel label={texts.server} description={isDesktopHost && texts.serverDescription} />
          <span className="font-mono text-small text-soft">{settings.server_url}</span>
        </SettingsRow>
      </SettingsSection>
    </SettingsPage>
  )
}
