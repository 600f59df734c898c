/*
 * Gives the colour picker its stored settings, a single autoCopy switch that is on by default, as
 * functions to load and save and as a hook.
 */
import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { recordOrDefaults } from '~/platform/bridge/json-fields'

const stored = createPluginSettings('color-picker', recordOrDefaults({ autoCopy: true }))

export const loadColorPickerSettings = stored.load
export const saveColorPickerSettings = stored.save
export const useColorPickerSettings = stored.useSettings
