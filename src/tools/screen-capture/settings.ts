import { createPluginSettings } from '~/foundation/storage/plugin-settings'
import { recordOrDefaults } from '~/platform/bridge/json-fields'

const stored = createPluginSettings('screen-capture', recordOrDefaults({ autoCopy: true }))

export const loadCaptureSettings = stored.load
export const saveCaptureSettings = stored.save
export const useCaptureSettings = stored.useSettings
