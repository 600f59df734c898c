/*
 * Draws the two sections that turn this machine into a shared screen, a room display or a signage
 * player. Both switches read and write the same field, display_mode, so at most one section is
 * unfolded at a time. The rows inside save on their own through saveSettings: selects at the
 * moment of choice, text fields when the focus leaves them. The shown state comes back through the
 * settings prop, so a section unfolds after the store holds the new mode.
 */
import { type FocusEvent, useState } from 'react'
import { isForRoomDisplay } from '~/foundation/conversations/room-display'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { SettingsLabel, SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import type { AppSettings } from '~/platform/bridge/records'
import { SettingToggle } from '../SettingToggle'
import { saveSettings } from '../saving'
import type { GeneralTexts } from './texts'

/**
 * Both sections and ChannelRow take the whole record, since they read several of its fields.
 */
interface RoomSectionProps {
  texts: GeneralTexts
  settings: AppSettings
}

/** This machine as the screen of a meeting room. */
export function DisplaySection({ texts, settings }: RoomSectionProps) {
  // Derived from the shared mode, not kept as a state of its own. With the mode at 'signage',
  // switching this one on saves 'display', and the signage switch goes off by itself. Switching it
  // off saves 'personal'.
  const isOn = settings.display_mode === 'display'
  return (
    <SettingsSection title={texts.displaySection}>
      <SettingToggle
        label={texts.display}
        description={texts.displayDescription}
        value={isOn}
        patch={(on) => ({ display_mode: on ? 'display' : 'personal' })}
      />
      {isOn && (
        <>
          <TextRow
            texts={texts}
            label={texts.room}
            description={texts.roomDescription}
            stored={settings.room_label}
            patch={(room_label) => ({ room_label })}
          />
          <ChannelRow texts={texts} settings={settings} />
        </>
      )}
    </SettingsSection>
  )
}

/** This machine as a player of advertisements and notices. */
export function SignageSection({ texts, settings }: RoomSectionProps) {
  // The counterpart of the check in DisplaySection: the two compare the same field with different
  // values, so they can't both be true. A new mode needs a value of its own to keep it that way.
  const isOn = settings.display_mode === 'signage'
  return (
    <SettingsSection title={texts.signageSection}>
      <SettingToggle
        label={texts.signage}
        description={texts.signageDescription}
        value={isOn}
        patch={(on) => ({ display_mode: on ? 'signage' : 'personal' })}
      />
      {isOn && (
        <>
          <TextRow
            texts={texts}
            label={texts.screen}
            description={texts.screenDescription}
            stored={settings.signage_label}
            patch={(signage_label) => ({ signage_label })}
          />
          <TextRow
            texts={texts}
            label={texts.place}
            description={texts.placeDescription}
            stored={settings.signage_location}
            patch={(signage_location) => ({ signage_location })}
          />
          <SettingsRow stack>
            <SettingsLabel label={texts.orientation} description={texts.orientationDescription} />
            <SelectField
              aria-label={texts.orientation}
              value={settings.signage_orientation}
              onChange={(event) => void saveSettings({ signage_orientation: event.target.value === 'portrait' ? 'portrait' : 'landscape' })}
            >
              <option value="landscape">{texts.landscape}</option>
              <option value="portrait">{texts.portrait}</option>
            </SelectField>
          </SettingsRow>
        </>
      )}
    </SettingsSection>
  )
}

/**
 * An empty option value stands for null in the record, as a select can hold nothing but strings.
 * Null is shown as '' and picks the first option, and choosing that option saves null again.
 */
function ChannelRow({ texts, settings }: RoomSectionProps) {
  const channels = useAppStore((state) => state.channels)
  // The filter makes a new array, so the sort, which works in place, leaves the order of the
  // store's list alone.
  const offered = channels.filter(isForRoomDisplay).sort((a, b) => a.name.localeCompare(b.name, 'ko'))
  // Built from all channels, not just the offered ones, so a name shared with a channel that isn't
  // offered here is taken into account too.
  const slugOfNamesake = tellChannelsApart(channels)
  return (
    <SettingsRow stack>
      <SettingsLabel label={texts.displayChannel} description={texts.displayChannelDescription} />
      <SelectField
        aria-label={texts.displayChannel}
        value={settings.display_channel ?? ''}
        onChange={(event) => void saveSettings({ display_channel: event.target.value || null })}
      >
        <option value="">{texts.firstChannel}</option>
        {optionsOf(offered.map((channel) => [channel.slug, withKey(channel.name, slugOfNamesake(channel))]))}
      </SelectField>
    </SettingsRow>
  )
}

interface TextRowProps {
  texts: GeneralTexts
  label: string
  description: string
  stored: string | null
  /**
   * Gets null for an emptied field, never an empty string, and returns the one field of the record
   * this row stands for.
   */
  patch(text: string | null): Partial<AppSettings>
}

/** Saved when the field is left. What could not be saved stays, and is tried again when the field is left again. */
function TextRow({ texts, label, description, stored, patch }: TextRowProps) {
  // Set after each attempt has ended, so an earlier error stays visible while a new attempt is
  // running.
  const [hasFailed, setHasFailed] = useState(false)
  // The field is uncontrolled: the typed text lives in the input, not in React state. That is why
  // a failed save doesn't throw it away.
  const save = async ({ target: field }: FocusEvent<HTMLInputElement>) => {
    const text = field.value.trim()
    // Puts the trimmed text back, so the field shows exactly what is compared and saved.
    field.value = text
    // An unchanged text skips the save and clears the error. With null stored, a field of blanks
    // trims to '' and equals '', so nothing is sent. With 'A' stored, an emptied field differs and
    // saves null. After a failure the stored value is still the old one, so the next blur finds a
    // difference and saves again.
    setHasFailed(text !== (stored ?? '') && !(await saveSettings(patch(text || null))))
  }
  return (
    <SettingsRow stack>
      <SettingsLabel label={label} description={description} />
      <TextField
        aria-label={label}
        placeholder={label}
        defaultValue={stored ?? ''}
        error={hasFailed ? texts.notSaved : undefined}
        onBlur={(event) => void save(event)}
        className="w-50 shrink-0 narrow:w-full"
      />
    </SettingsRow>
  )
}
