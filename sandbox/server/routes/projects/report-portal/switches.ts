import { defineSwitch } from '../../../trouble/switch'

/** The portal's address. */
export const portalAddress = defineSwitch<void, string>('report-portal/address')

/** Everything the portal was asked: for each request its path, query and headers as one text. */
export const readPortalRequests = defineSwitch<void, string[]>('report-portal/requests')

/** "down" drops every connection, "html" answers with a page, as a proxy would. */
export const setPortalState = defineSwitch<{ state: 'well' | 'down' | 'refusing' | 'html' }>('report-portal/state')

/** Replaces the tasks of the feed with this token. */
export const setPortalFeed = defineSwitch<{ token: string; tasks: unknown[] }>('report-portal/feed')
