import type { Context } from '../../../context'
import { documentRoutes } from './document-routes'
import { noticeRoutes } from './notice-routes'

/** Requests that stand as a card in a conversation: for documents, and for signatures under a notice. */
export function routes(context: Context): void {
  documentRoutes(context)
  noticeRoutes(context)
}
