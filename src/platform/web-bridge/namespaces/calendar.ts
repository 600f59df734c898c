import type { CalendarBridge, CalendarEvent } from '~/platform/bridge/namespaces/calendar'
import { restGet, withClientTokenQuery } from '~/platform/rest'
import { pickList } from '../answers'

export const calendar: Pick<CalendarBridge, 'listEvents'> = {
  listEvents: async ({ start, end, calendar_ids }) =>
    pickList<CalendarEvent>(await restGet('/api/v1/calendar/events', withClientTokenQuery({ start, end, calendar_ids })), 'events'),
}
