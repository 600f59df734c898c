/*
 * Joins mailboxes, messages, drafts, the archive, attachments, cards and contacts into the one
 * mail object that the web client calls. A typical method renames its arguments to the server's
 * field names, sends one request, and either passes the answer on or unwraps a named field with
 * pickList or pickRecord. No mailbox state is kept here, so the methods can be called in any
 * order. News such as new mail comes in through local event subscriptions instead of requests.
 */
import type { MailBridge, MailContactsBridge } from '~/platform/bridge/namespaces/mail'
import { apiFetch, restGet, restPatch, restPost, restPut } from '~/platform/rest'
import { pickList, pickRecord } from '../../answers'
import { apiPath } from '../../api-path'
import { localEventSubscriber } from '../../core/events'
import { archive } from './archive'
import { attachment, downloadCardAttachment, imageProxyUrl } from './attachments'
import { contacts } from './contacts'

/**
 * Sends a DELETE without a body. The path is used as it is, so callers build it with apiPath to
 * have the id encoded.
 */
const remove = (path: string) => apiFetch(path, { method: 'DELETE' })

/**
 * Required makes the optional parts mandatory, so leaving one out no longer compiles. It reaches
 * just the top level, which is why the card's own optional methods need a second Required.
 * Contacts come without exportSave and approve, and onMailUpdate is not offered.
 */
type WebMailBridge = Omit<Required<MailBridge>, 'contacts' | 'onMailUpdate'> & {
  contacts: Omit<MailContactsBridge, 'exportSave' | 'approve'>
  card: Required<MailBridge['card']>
}

/** The mailboxes are the server's; it talks to the mail servers. */
export const mail: WebMailBridge = {
  accounts: {
    test: (settings) => restPost('/api/v1/mail/accounts/test', settings),
    add: async (settings) => pickRecord(await restPost('/api/v1/mail/accounts', settings), 'account'),
    // A bare array is accepted as well, and an answer without a usable list becomes [], so callers
    // can loop over the result unchecked.
    list: async () => pickList(await restGet('/api/v1/mail/accounts'), 'accounts'),
    update: async (id, patch) => pickRecord(await restPatch(apiPath`/mail/accounts/${id}`, patch), 'account'),
    remove: (id) => remove(apiPath`/mail/accounts/${id}`),
    // Both false and undefined leave the parameter out; true gives ?refresh=1.
    usage: (id, refresh) => restGet(apiPath`/mail/accounts/${id}/usage`, { refresh: refresh ? 1 : undefined }),
  },
  folders: async (accountId) => pickList(await restGet(apiPath`/mail/accounts/${accountId}/folders`), 'folders'),
  sync: (accountId, folder = 'INBOX') => restPost('/api/v1/mail/sync', { account_id: accountId, folder }),
  messages: {
    // An undefined before is left out of the query, so list('a') asks for
    // account=a&folder=INBOX&limit=50.
    list: async (accountId, folder = 'INBOX', limit = 50, before) =>
      pickList(await restGet('/api/v1/mail/messages', { account: accountId, folder, limit, before }), 'messages'),
    loadOlder: (accountId, folder, beforeUid) =>
      restPost('/api/v1/mail/messages/load-older', { account_id: accountId, folder, before_uid: beforeUid }),
  },
  // The || also replaces an empty scope with 'cache', which a default value in the parameter list
  // would not do.
  search: ({ account, q, scope, folder, limit }) => restGet('/api/v1/mail/search', { account, q, scope: scope || 'cache', folder, limit }),
  message: {
    get: async (accountId, folder, uid) =>
      pickRecord(await restGet('/api/v1/mail/message', { account: accountId, folder, uid }), 'message'),
    // Large attachments go to the mail server before it answers.
    send: (request) => apiFetch('/api/v1/mail/messages/send', { method: 'POST', body: request, timeoutMs: 180_000 }),
    // The requests of these four methods already use the server's field names, so they go out
    // unchanged.
    flag: (request) => restPost('/api/v1/mail/messages/flag', request),
    move: (request) => restPost('/api/v1/mail/messages/move', request),
    remove: (request) => restPost('/api/v1/mail/messages/delete', request),
    restore: (request) => restPost('/api/v1/mail/messages/restore', request),
  },
  drafts: {
    save: (draft) => restPost('/api/v1/mail/drafts', draft),
    resolve: (accountId, uid) => restGet('/api/v1/mail/drafts/resolve', { account: accountId, uid }),
    get: (id) => restGet(apiPath`/mail/drafts/${id}`),
    delete: (id) => remove(apiPath`/mail/drafts/${id}`),
  },

  vault: archive,
  attachment,
  imageProxyUrl,
  shareLinks: {
    list: () => restGet('/api/v1/mail/share-links'),
    // A share link is addressed by its token, which takes the place of an id in the path.
    revoke: (token) => remove(apiPath`/mail/share-links/${token}`),
    patch: (token, patch) => restPatch(apiPath`/mail/share-links/${token}`, patch),
  },
  admin: {
    // The server tells only mail administrators.
    getAttachmentConfig: () =>
      restGet<object>('/api/v1/mail/admin/attachment-config').then(
        (config) => ({ admin: true, ...config }),
        () => ({ admin: false }),
      ),
    setAttachmentConfig: (extensions) => restPut('/api/v1/mail/admin/attachment-config', { allow_exts: extensions }),
    getAttachmentAudit: (limit = 50) => restGet('/api/v1/mail/admin/attachment-audit', { limit }),
  },

  channelLog: {
    list: (limit, kind) => restGet('/api/v1/mail/channel-log', { limit, kind }),
    linkResult: (report) => restPost('/api/v1/mail/messages/channel-link-status', report),
    byMessage: (accountId, messageId) => restGet('/api/v1/mail/channel-log/by-message', { account_id: accountId, message_id: messageId }),
  },
  card: {
    create: async (accountId, folder, uid) =>
      pickRecord(await restPost('/api/v1/mail/card', { account_id: accountId, folder, uid }), 'card'),
    createFromDraft: async (request) => pickRecord(await restPost('/api/v1/mail/card/from-draft', request), 'card'),
    get: async (cardId) => pickRecord(await restGet(apiPath`/mail/card/${cardId}`), 'card'),
    // The answer is handed on whole, unlike those of the other card requests, which are unwrapped
    // from their card field.
    summarize: (cardId) => apiFetch(apiPath`/mail/card/${cardId}/summarize`, { method: 'POST' }),
    // Any rejected request counts as switched off, so callers need no error handling of their own.
    aiStatus: () => restGet<{ enabled: boolean }>('/api/v1/mail/ai-status').catch(() => ({ enabled: false })),
    downloadAttachment: downloadCardAttachment,
  },
  contacts,

  // Resolves after logging instead of rejecting, so a caller that awaits the window simply goes
  // on.
  openMessageWindow: async () => console.info('[web-mail] openMessageWindow 은 웹에서 미지원 — 인라인 리더를 사용하세요'),
  openAiWindow: async () => console.info('[web-mail] openAiWindow 은 웹에서 미지원 — 인라인 AI 사이드바를 사용하세요'),
  onNewMail: localEventSubscriber('mail:new'),
  onContactsChanged: localEventSubscriber('mail:contacts:changed'),
  onShareDownloaded: localEventSubscriber('mail:share-downloaded'),
}
