/*
 * Holds the saved servers and a fixed history of commands that ran on them. Ages are kept in hours
 * and turned into times when pastCommands is called, so the history stays equally old whatever the
 * present is.
 */
import { hourMs } from '~/foundation/dates/durations'
import type { SshServer } from '~/platform/bridge/namespaces/desktop/ssh'
import type { CommandRecord } from '~/platform/bridge/tool-records/ssh'

/** The servers that somebody has saved on this machine. */
export const savedServers = {
  build: { host: 'build.brevant.example', port: 22 },
  files: { host: 'files', port: 22 },
  database: { host: 'db-test', port: 22 },
}

type Past = [server: keyof typeof savedServers, hoursAgo: number, command: string, exitCode: number, output: string]

/**
 * Keep the oldest first, since the records start from this list and append newer ones. The entries
 * are taken over without passing through redaction, so anything to be masked has to be written
 * masked here.
 */
const past: Past[] = [
  ['build', 170, 'uname -a', 0, 'Linux build 6.1.0-sandbox #1 SMP x86_64 GNU/Linux\r\n'],
  ['database', 150, 'ls backups', 0, '2026-03-11.sql\r\n'],
  ['build', 122, 'df -h', 0, 'Filesystem      Size  Used Avail Use% Mounted on\r\n/dev/vda1        40G   36G  3.6G  91% /\r\n'],
  ['files', 98, 'cat notes.txt', 1, 'cat: notes.txt: No such file or directory\r\n'],
  ['build', 51, 'echo token=‹redacted:kv›', 0, 'token=‹redacted:kv›\r\n'],
  ['build', 50, 'systemctl status messenger', 3, '\x1b[31m×\x1b[0m messenger.service - 메신저\r\n   Active: \x1b[31mfailed\x1b[0m\r\n'],
  ['files', 27, 'ls /srv', 2, "ls: cannot access '/srv': No such file or directory\r\n"],
  ['database', 26, 'uptime', 0, ' up 41 days,  1:12,  1 user,  load average: 0.02, 0.05, 0.01\r\n'],
  ['build', 3, './deploy', 127, 'sh: ./deploy: command not found\r\n'],
]

/**
 * The position gives each record its id and a varied duration: the last entry, at position 8,
 * becomes past-8 and took 20 + 8 * 7 = 76 ms.
 */
export const pastCommands = (now: number): (CommandRecord & SshServer & { sessionId: string })[] =>
  past.map(([server, hoursAgo, command, exitCode, output], place) => ({
    ...savedServers[server],
    id: `past-${place}`,
    sessionId: 'past',
    command,
    output,
    exitCode,
    truncated: false,
    startedAt: now - hoursAgo * hourMs,
    durationMs: 20 + place * 7,
    source: 'terminal',
    risk: [],
  }))
