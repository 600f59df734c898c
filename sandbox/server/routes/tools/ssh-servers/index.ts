/*
 * Hands out the login for the played SSH servers, as a key to download and as the answer to a
 * switch, and connects two switches that disturb the one server they name. Keys and servers are
 * looked up for the world at each call, not at registration.
 */
import type { Context } from '../../../context'
import { sshKeyOf, sshPassphrase, sshPassword, sshServerOf, sshUser } from '../../../ssh-servers/home'
import { changeHostKey, cutSsh, readSshLogin } from './switches'

export function routes({ app, world, introduce, onSwitch }: Context): void {
  app.get('/sandbox/ssh-key', async (_request, reply) => {
    const { privateKey } = await sshKeyOf(world)
    return reply.type('text/plain').send(privateKey)
  })
  introduce('SSH', () => `build, files and db-test open to "${sshUser}" with "${sshPassword}"`)

  onSwitch(readSshLogin, async () => {
    const { privateKey } = await sshKeyOf(world)
    return { user: sshUser, password: sshPassword, privateKey, passphrase: sshPassphrase }
  })
  onSwitch(changeHostKey, async ({ server }) => (await sshServerOf(world, server)).changeHostKey())
  onSwitch(cutSsh, async ({ server }) => (await sshServerOf(world, server)).cut())
}
