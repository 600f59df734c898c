/*
 * Keeps each person's verifier and key pair, and gives out public keys by tag. The private key
 * arrives and leaves only as an envelope, which is never opened here. Setting up and rotating both
 * end in setKeys, which replaces the whole record.
 */
import { readVaultEnvelope } from '~/platform/bridge/tool-records/passwords'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText } from '../../../request-fields'
import type { PasswordStore } from './records'
import { kdfIterations } from './sealing'

const base = '/api/v1/passwords/vault'

/** Everybody's own keys, sealed on their devices. */
export function keyRoutes({ app, asker }: Context, store: () => Promise<PasswordStore>): void {
  app.get(base, async (request) => {
    const { tag, email } = asker(request)
    // These functions are taken off the store, here and below, so a store's implementation must
    // not depend on this.
    const { keysOf, saltOf, hasVault } = await store()
    // Without a vault the answer still carries the salt and iterations, and spreading undefined
    // adds nothing. For a seeded vault the first request waits while its keys are made.
    return { hasVault: hasVault(tag), userId: email, kdfSalt: saltOf(tag), kdfIterations, ...(await keysOf(tag)) }
  })

  app.put(base, async (request) => {
    const { tag } = asker(request)
    const { keysOf, setKeys } = await store()
    const body = fieldsOf(request.body)
    const encryptedPrivateKey = readVaultEnvelope(body.encryptedPrivateKey)
    if (!encryptedPrivateKey) throw new Refusal(400, '400: encryptedPrivateKey missing')
    const keys = {
      verifierIv: requiredText(body, 'verifierIv'),
      verifierData: requiredText(body, 'verifierData'),
      publicKey: requiredText(body, 'publicKey'),
      encryptedPrivateKey,
    }
    const known = await keysOf(tag)
    // An existing vault only takes the key pair that it lacks.
    if (known && (known.encryptedPrivateKey || known.verifierData !== keys.verifierData)) throw new Refusal(409, '409: vault exists')
    setKeys(tag, keys)
    return {}
  })

  app.post(`${base}/rotate`, async (request) => {
    const { tag } = asker(request)
    const { keysOf, setKeys } = await store()
    const body = fieldsOf(request.body)
    const [known, encryptedPrivateKey] = [await keysOf(tag), readVaultEnvelope(body.newEncryptedPrivateKey)]
    if (!known) throw new Refusal(404, '404: vault not found')
    if (!encryptedPrivateKey) throw new Refusal(400, '400: newEncryptedPrivateKey missing')
    // The spread keeps the public key, so item keys already wrapped for it still open with the
    // same private key, now sealed anew.
    setKeys(tag, {
      ...known,
      verifierIv: requiredText(body, 'newVerifierIv'),
      verifierData: requiredText(body, 'newVerifierData'),
      encryptedPrivateKey,
    })
    return {}
  })

  app.get<{ Params: { tag: string } }>('/api/v1/passwords/public-keys/:tag', async ({ params }) => {
    // Somebody without a vault and somebody whose vault has no key pair yet both end in the 404.
    const publicKey = (await (await store()).keysOf(params.tag))?.publicKey
    if (!publicKey) throw new Refusal(404, '404: public key not found')
    return { publicKey }
  })
}
