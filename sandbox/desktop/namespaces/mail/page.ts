/*
 * Adds to the page's mail members what takes more than one window or the host process. Changes to
 * messages still go through the given `mail` members, but once they succeed the host is told by
 * `announceUpdate`. Attachments, contact approval and contact export are handled by the host, and
 * each mail opens in a named window of its own.
 */
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { MailBridge } from '~/platform/bridge/namespaces/mail'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

interface MailProcess extends Required<Pick<MailBridge, 'onMailUpdate' | 'onShareDownloaded'>> {
  saveAttachment: MailBridge['attachment']['save']
  approveContact: MailBridge['contacts']['approve']
  exportContacts: MailBridge['contacts']['exportSave']
  announceUpdate(update: object): Promise<void>
}

const host = inProcess<MailProcess>('mail')

/** One window for each mail. */
const openMessageWindow: MailBridge['openMessageWindow'] = async (account, folder, uid, label = '') => {
  const shown = new URLSearchParams({ 'mail-acc': account, 'mail-folder': folder, 'mail-uid': String(uid), label })
  // An empty address with a known name finds the open window without reloading it. Only a new one
  // stands at `about:blank`, and it alone is sent to the mail.
  const opened = openWindow('', `mail-message:${account}:${folder}:${uid}`, { width: 860, height: 760 })
  if (opened.location.href === 'about:blank') opened.location.replace(`/desktop/?${shown}`)
}

/** Every window hears of a change once the server has made it. */
async function announced<Answer>(change: Promise<Answer>, update: object): Promise<Answer> {
  // A rejected change ends here, so no window hears of something that didn't happen.
  const answer = await change
  await host.announceUpdate(update)
  return answer
}

function announcing(message: MailBridge['message']): MailBridge['message'] {
  return {
    ...message,
    flag: (request) => announced(message.flag(request), request),
    // `removed` goes with the folder that the mail leaves, not the one it moves to.
    move: (request) => announced(message.move(request), { ...request, removed: true }),
    remove: (request) => announced(message.remove(request), { ...request, removed: true }),
    // A restored mail disappears from the trash, so the update names the trash as its folder.
    restore: (request) => announced(message.restore(request), { ...request, folder: request.trash_folder, removed: true }),
    send: async (request) => {
      const answer = await message.send(request)
      const { answered } = fieldsOf(answer)
      // Only an answer to another mail is announced. The account is set after the spread, so the
      // one of the request holds.
      if (answered) await host.announceUpdate({ ...fieldsOf(answered), account_id: fieldsOf(request).account_id, answered: true })
      return answer
    },
  }
}

export const members: PageMembers = ({ mail }) => ({
  mail: {
    ...mail,
    openMessageWindow,
    message: announcing(mail.message),
    attachment: { ...mail.attachment, save: host.saveAttachment },
    contacts: { ...mail.contacts, approve: host.approveContact, exportSave: host.exportContacts },
    onMailUpdate: host.onMailUpdate,
    onShareDownloaded: host.onShareDownloaded,
  },
})
