/*
 * Each loader imports its module dynamically and picks the named component from it, so loading
 * this module pulls in none of the dialogs.
 */
import { onDemand } from '~/foundation/on-demand/on-demand'

export const LazySettingsDialog = onDemand(async () => (await import('./settings/MailSettingsDialog')).MailSettingsDialog, 'dialog')
export const LazyHelpWindow = onDemand(async () => (await import('./help/MailHelpWindow')).MailHelpWindow, 'dialog')
export const LazyArchiveView = onDemand(async () => (await import('./archive/MailArchiveView')).MailArchiveView, 'dialog')
