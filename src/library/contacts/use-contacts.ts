/*
 * Loads the address book and keeps it current for the views that show it. Reloading is prompted by
 * window focus, by the bridge's change events and by a contact having been saved. The actions on a
 * single contact wait for the server first and then patch the loaded list with the answer, so the
 * change is visible without a full reload. When a call fails, the list stays as it was and the
 * user gets a notice.
 */
import { useGatheredCall } from '~/foundation/async/pacing/bursts'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { endDraft } from '~/foundation/drafts/drafts'
import type { PluginContext } from '~/foundation/plugins/context'
import { confirmSharedDeletion } from '~/mail/email/recipients/address-book/confirm-shared-deletion'
import { loadContacts } from '~/mail/email/service'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { contactDisplayName } from './display'
import { contactDraftKey } from './editor/contact-form'
import { failsWith } from './notices'
import { deleteContact, promoteContact, updateContact } from './service'

/**
 * One shared array, so that consumers get the same reference on each render before the data is
 * there. A fresh [] would set off effects and memos that depend on the list.
 */
const noContacts: ContactRecord[] = []

/**
 * Returns its own unsubscriber, the shape `useSubscription` is given here.
 */
function onWindowFocus(listener: () => void) {
  window.addEventListener('focus', listener)
  return () => window.removeEventListener('focus', listener)
}

/**
 * Keeps order and length. A contact whose id isn't in the list changes nothing, so this can't add
 * one.
 */
const replaced = (contacts: ContactRecord[], stored: ContactRecord) =>
  contacts.map((contact) => (contact.id === stored.id ? stored : contact))
/**
 * Keys an action by contact, so that work on one row can be told from work on another.
 */
const keyOf = ({ id }: ContactRecord) => id

/** The address book, kept current, with what can be done to one of its contacts. */
export function useContacts({ notify, log }: Pick<PluginContext, 'notify' | 'log'>, onDeleted: (id: string) => void) {
  const load = useLoad('contacts', () => loadContacts(), {
    reportsRefreshFailure: true,
    onFailure: (failure) => log.warn('contacts load failed', failure),
  })
  const { data, error, isLoading, reload, update } = load
  // Change events may arrive in bursts and go through the gathered call, while focus and callers
  // use its `now`.
  const refreshSoon = useGatheredCall(load.refresh)
  const refresh = refreshSoon.now
  useSubscription<void>(onWindowFocus, refresh)
  useSubscription(api.mail?.onContactsChanged, refreshSoon)

  const toggleFavorite = useAction(
    async ({ id, favorite }: ContactRecord) => {
      // Sends the opposite of what the given record says, and the list then takes the server's
      // record, not the guess.
      const stored = await updateContact(id, { favorite: !favorite })
      update((contacts) => replaced(contacts, stored))
    },
    { keyOf, ...failsWith(notify, '즐겨찾기 변경 실패: ') },
  )
  const promote = useAction(
    async ({ id }: ContactRecord) => {
      const stored = await promoteContact(id)
      update((contacts) => replaced(contacts, stored))
      notify('주소록에 추가했습니다', 'success')
    },
    { keyOf, ...failsWith(notify, '추가 실패: ') },
  )
  const remove = useAction(
    async (contact: ContactRecord) => {
      const { id, scope } = contact
      // Only shared contacts ask first. Declining leaves before the deletion and everything after
      // it.
      if (scope === 'shared' && !(await confirmSharedDeletion(contactDisplayName(contact)))) return
      await deleteContact(id)
      // Ended only once the deletion has succeeded, so a failed one doesn't cost the user unsaved
      // edits.
      endDraft(contactDraftKey(id))
      update((contacts) => contacts.filter((contact) => contact.id !== id))
      onDeleted(id)
      notify('연락처를 삭제했습니다 — 메일 자동수집으로 다시 등록되지 않습니다', 'success')
    },
    { keyOf, ...failsWith(notify, '삭제 실패: ') },
  )

  /** Lists a contact that was just saved; the reload then gives it its place. */
  function put(stored: ContactRecord) {
    // In [a, b], saving b keeps it second, while saving a new c gives [c, a, b] until the reload.
    update((contacts) => (contacts.some(({ id }) => id === stored.id) ? replaced(contacts, stored) : [stored, ...contacts]))
    void refresh()
  }

  return {
    contacts: data ?? noContacts,
    isLoaded: data !== undefined,
    isLoading,
    /** Why there are none to show. */
    loadError: data ? undefined : error,
    reload,
    refresh,
    put,
    toggleFavorite,
    promote,
    remove,
  }
}

/**
 * Derived from the hook, so the type follows whatever it returns.
 */
export type AddressBook = ReturnType<typeof useContacts>
