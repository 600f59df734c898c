import type { PlayedServerId } from '../../../ssh-servers/home'
import { defineSwitch } from '../../../trouble/switch'

/** Who may enter the played servers. */
export const readSshLogin = defineSwitch<void, { user: string; password: string; privateKey: string; passphrase: string }>('ssh/login')

/** The server presents another key from now on, as after a new installation. */
export const changeHostKey = defineSwitch<{ server: PlayedServerId }>('ssh/host-key')

/** Ends all connections to the server. */
export const cutSsh = defineSwitch<{ server: PlayedServerId }>('ssh/cut')
