/*
 * Shows the rows for a mail's recipients, with Cc and Bcc left out until they are wanted. The
 * chosen recipients, the text still being typed and the visibility of the rows all live in the
 * form, and each change goes out through `edit`. The component itself remembers just whether the
 * address book is open; what is picked there joins the row it was picked for.
 */
import { BookUser } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { Notify } from '../notify'
import { type RecipientEntry, type RecipientField, recipientLabels, withRecipients } from '../recipients/addresses'
import { RecipientInput } from '../recipients/RecipientInput'
import type { ComposeForm } from './session/form'
import type { EditForm } from './session/session'

/**
 * The address book is imported when it is needed, so its code doesn't come with the compose
 * window.
 */
const AddressBookDialog = onDemand(async () => (await import('../recipients/address-book/AddressBookDialog')).AddressBookDialog, 'dialog')

interface RecipientRowsProps {
  form: ComposeForm
  edit: EditForm
  autoFocus: boolean
  notify: Notify
}

/**
 * The change that makes each row visible. `to` has an empty one because its row is always there,
 * which lets `addFromBook` treat the three alike.
 */
const showingRow = { to: {}, cc: { showCc: true }, bcc: { showBcc: true } }

export function RecipientRows({ form, edit, autoFocus, notify }: RecipientRowsProps) {
  const { to, cc, bcc, toText, ccText, bccText, showCc, showBcc } = form
  const [addressBookOpen, setAddressBookOpen] = useState(false)
  // Recipients and visibility change in a single edit: picking for a hidden Bcc sends the new
  // `bcc` list along with `showBcc: true`. Without the flag the mail would have recipients that no
  // row shows.
  const addFromBook = (entries: RecipientEntry[], field: RecipientField) =>
    edit({ [field]: withRecipients(form[field], entries), ...showingRow[field] })

  // A switch gives way to its row once that is shown, and nothing here hides the row again. It
  // doesn't touch the recipients, so a row opened this way shows what the form already holds.
  const rowSwitch = (field: 'cc' | 'bcc') => (
    <Button variant="plain" size="small" onClick={() => edit(showingRow[field])}>
      {recipientLabels[field]}
    </Button>
  )
  // They sit in the To row because that is the one row which is there in any case.
  const switches = (
    <>
      {!showCc && rowSwitch('cc')}
      {!showBcc && rowSwitch('bcc')}
      <IconButton label="주소록" onClick={() => setAddressBookOpen(true)}>
        <BookUser />
      </IconButton>
    </>
  )
  // Each row gets its finished recipients and its unfinished text separately, for instance `cc`
  // and `ccText`, so the session also knows of an address that has been typed but not yet turned
  // into an entry. The address book is mounted just while open and so starts afresh each time.
  return (
    <>
      <RecipientInput
        label={recipientLabels.to}
        value={to}
        onChange={(to) => edit({ to })}
        text={toText}
        onText={(toText) => edit({ toText })}
        autoFocus={autoFocus}
        rightSlot={switches}
        notify={notify}
      />
      {showCc && (
        <RecipientInput
          label={recipientLabels.cc}
          value={cc}
          onChange={(cc) => edit({ cc })}
          text={ccText}
          onText={(ccText) => edit({ ccText })}
          notify={notify}
        />
      )}
      {showBcc && (
        <RecipientInput
          label={recipientLabels.bcc}
          value={bcc}
          onChange={(bcc) => edit({ bcc })}
          text={bccText}
          onText={(bccText) => edit({ bccText })}
          notify={notify}
        />
      )}
      {addressBookOpen && <AddressBookDialog onClose={() => setAddressBookOpen(false)} onPick={addFromBook} notify={notify} />}
    </>
  )
}
