import { mergeFields } from '~/foundation/edits/merge'
import { readVaultEntry, type VaultConfig, type VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { keyInForce } from '../../lock/key-in-force'
import type { VaultKeys } from '../../lock/keys'
import { fieldsOfEntry, giveOwnKey } from '../../lock/seal-anew'
import { getEntry, inVaultTurn, saveEntry } from '../../service'
import { type EntryForm, entryBodyOf } from './entry-form'
import { sealPassword } from './seal-password'

interface EntrySave {
  /** Null for a new one. */
  entryId: string | null
  folderId?: string | null
  /** What the form was opened with. */
  opened: EntryForm
  form: EntryForm
  keys: VaultKeys
  config: VaultConfig | null
}

/** Saves what was changed, put into the entry as it is at that moment. Answers the entry where the host's answer can be read. */
export const saveEntryForm = ({ entryId, folderId, opened, form, keys, config }: EntrySave): Promise<VaultEntry | undefined> =>
  inVaultTurn(async () => {
    const entry = entryId === null ? null : await getEntry(entryId)
    const sealed = form.password ? await sealPassword(form.password, { entry, isPersonal: form.isPersonal, keys, config }) : {}
    const body = entry
      ? mergeFields(entryBodyOf(opened), entryBodyOf(form), fieldsOfEntry(entry))
      : { ...entryBodyOf(form), ...(folderId && { folderId }) }
    const saved = readVaultEntry(await saveEntry(entryId, { ...body, ...sealed }))
    const savedId = saved?._id ?? entryId
    if (sealed.passwordCipher?.v === 2 && savedId !== null) await keepReadable(savedId, keys, config)
    return saved
  })

/** Another device may have changed the master password while the entry was on its way, and have missed it. */
async function keepReadable(id: string, { cryptoKey, publicKey }: VaultKeys, config: VaultConfig | null): Promise<void> {
  if (!cryptoKey || !publicKey || !config?.userId) return
  try {
    if (!(await keyInForce(cryptoKey))) await giveOwnKey(id, cryptoKey, { userId: config.userId, publicKey })
  } catch (failure) {
    console.warn('[vault] could not check a personal entry after its save', failure)
  }
}
