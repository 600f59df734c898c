/*
 * Rows for how the application looks and how messages are typed and shown. Each row reads its
 * current value from a hook or a prop and hands a choice straight to the matching setter, without
 * a draft or a save button. The values have different homes: language, zoom, send key and message
 * details go through their own modules, while the message grouping is a field of the settings
 * record and is saved with saveSettings. Rows with a fixed set of options share Choice for their
 * tabs.
 */
import { Minus, Plus } from 'lucide-react'
import { useLocale } from '~/foundation/i18n/provider'
import type { Locale } from '~/foundation/i18n/translate'
import { Button } from '~/foundation/kit/buttons/Button'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { useAppStore } from '~/foundation/store/app-store'
import { commandKey } from '~/foundation/window/command-key'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { type SendKeyMode, setSendKeyMode, useSendKeyMode } from '~/messaging/composer/send-key'
import { setShowMessageDetails, useShowMessageDetails } from '~/messaging/message/details'
import type { AppSettings } from '~/platform/bridge/records'
import { chooseZoom } from '~/shell/zoom'
import { saveSettings } from '../saving'
import type { GeneralTexts } from './texts'

interface RowProps {
  texts: GeneralTexts
}

/**
 * Each language is named in itself and not through texts, so that readers find their own even when
 * the page is in one they can't read.
 */
const languages: TabItem<Locale>[] = [
  { key: 'ko', label: '한국어' },
  { key: 'en', label: 'English' },
]

export function LanguageRow({ texts }: RowProps) {
  const { locale, setLocale } = useLocale()
  return (
    <SettingsRow stack>
      <SettingsLabel label={texts.language} description={texts.languageDescription} />
      <Choice label={texts.language} items={languages} selected={locale} onSelect={setLocale} />
    </SettingsRow>
  )
}

export function ZoomRow({ texts }: RowProps) {
  // A ratio, where 1 means 100%. The product is rounded for display because of floating point: 1.1
  // * 100 gives 110.00000000000001 and is shown as 110%. The buttons pass a direction and not a
  // number, so the steps are decided in chooseZoom.
  const factor = useAppStore((state) => state.zoomFactor)
  return (
    <SettingsRow stack>
      <SettingsLabel label={texts.zoom} description={texts.zoomDescription} />
      <div className="flex shrink-0 items-center gap-1.5">
        <Button aria-label="−" className="w-8 border-line-strong px-0 text-soft narrow:w-11" onClick={() => chooseZoom('out')}>
          <Minus size={16} />
        </Button>
        <output className="w-11 text-center font-semibold text-ink">{Math.round(factor * 100)}%</output>
        <Button aria-label="+" className="w-8 border-line-strong px-0 text-soft narrow:w-11" onClick={() => chooseZoom('in')}>
          <Plus size={16} />
        </Button>
        <Button variant="plain" onClick={() => chooseZoom('reset')}>
          {texts.zoomReset}
        </Button>
      </div>
    </SettingsRow>
  )
}

export function SendKeyRow({ texts }: RowProps) {
  const mode = useSendKeyMode()
  // Changes the hint alone. The tabs stay usable on a touch device, and the mode chosen there is
  // still stored.
  const isTouch = useIsCoarsePointer()
  // The pair is ordered as sending key, then line-breaking key, and the hint below relies on that
  // order. In 'enter' mode the English hint reads "Enter = send · Shift+Enter = new line"; in the
  // other mode Enter moves to the second place.
  const [sendingKeys, breakingKeys] = mode === 'enter' ? ['Enter', 'Shift+Enter'] : [`${commandKey}+Enter`, 'Enter']
  // Built inside the component because the labels depend on the language; the list of languages
  // has fixed labels and can stay outside.
  const modes: TabItem<SendKeyMode>[] = [
    { key: 'enter', label: texts.enterSends },
    { key: 'mod-enter', label: texts.commandEnterSends },
  ]
  return (
    <SettingsRow stack>
      <SettingsLabel
        label={texts.sendKey}
        description={
          <>
            {texts.sendKeyDescription}
            <span className="block text-muted">
              {isTouch ? texts.sendKeyOnTouch : `${sendingKeys} = ${texts.send} · ${breakingKeys} = ${texts.newLine}`}
            </span>
          </>
        }
      />
      <Choice label={texts.sendKey} items={modes} selected={mode} onSelect={setSendKeyMode} />
    </SettingsRow>
  )
}

export function MessageRows({ texts, settings }: RowProps & { settings: AppSettings }) {
  // Typed by the field of the record, so a key that the record doesn't allow fails the type check.
  const groupings: TabItem<AppSettings['message_grouping']>[] = [
    { key: 'per-message', label: texts.perMessage },
    { key: 'grouped', label: texts.grouped },
  ]
  // The toggle's value comes from a hook called within the markup. It must run at every render, so
  // that row can't be put behind a condition unless the call moves up first.
  return (
    <>
      <SettingsRow stack>
        <SettingsLabel label={texts.grouping} description={texts.groupingDescription} />
        <Choice
          label={texts.grouping}
          items={groupings}
          selected={settings.message_grouping}
          onSelect={(message_grouping) => void saveSettings({ message_grouping })}
        />
      </SettingsRow>
      <SettingsToggleRow
        label={texts.details}
        description={texts.detailsDescription}
        value={useShowMessageDetails()}
        onChange={setShowMessageDetails}
      />
    </>
  )
}

/**
 * Key ties the three together: the selected key and the one handed to onSelect have the same type
 * as the keys of the items, so a setter for a narrow union can be passed without a cast.
 */
interface ChoiceProps<Key extends string> {
  label: string
  items: TabItem<Key>[]
  selected: Key
  onSelect(key: Key): void
}

/**
 * Passes everything on and fixes size and alignment, so that the choices on the page look alike.
 */
function Choice<Key extends string>(choice: ChoiceProps<Key>) {
  return <SegmentedTabs {...choice} size="md" className="narrow:self-start" />
}
