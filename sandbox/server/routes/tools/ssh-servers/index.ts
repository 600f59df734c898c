import type { Context } from '../../../context'
import { sshKeyOf, sshPassphrase, sshPassword, sshServerOf, sshUser } from '../../../ssh-servers/home'
import { changeHostKey, cutSsh, readSshLogin } from './switches'

const keyPath = '/sandbox/ssh-key'

export function routes({ app, world, introduce, onSwitch }: Context): void {
  app.get(keyPath, async (_request, reply) => {
    const { privateKey } = await sshKeyOf(world)
    return reply.type('text/plain').send(privateKey)
  })
  introduce('SSH', () => `127.0.0.1, build, files and db-test at port 22 open to "${sshUser}" with the password "${sshPassword}"`)
  introduce('SSH key', (address) => `${address}${keyPath} (passphrase "${sshPassphrase}")`)

  onSwitch(readSshLogin, async () => {
    const { privateKey } = await sshKeyOf(world)
    return { user: sshUser, password: sshPassword, privateKey, passphrase: sshPassphrase }
  })
  onSwitch(changeHostKey, async ({ server }) => (await sshServerOf(world, server)).changeHostKey())
  onSwitch(cutSsh, async ({ server }) => (await sshServerOf(world, server)).cut())
}
