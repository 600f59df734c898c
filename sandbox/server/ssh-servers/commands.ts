/** One played server, as the commands on it see it. */
export interface Machine {
  name: string
  /** Path and content. */
  files: Map<string, string>
  /**
   * Read by `date`, so the played server tells its owner's time instead of the system's.
   */
  now(): number
}

interface Seat {
  machine: Machine
  user: string
}

/** Yields its output and answers with the exit code. */
type Output = Generator<string, number>
/**
 * A command runs only as far as its output is pulled, which lets a reader stop it between two
 * pieces.
 */
type Command = (args: string[], seat: Seat) => Output

const home = '/home'

/**
 * Makes an absolute path without `.`, `..` or doubled slashes, starting from `home` unless the
 * path begins with `/`. `~/backups/../deploy.sh` becomes `/home/deploy.sh`, and `..` at the root
 * stays at the root.
 */
function pathOf(written: string): string {
  const steps: string[] = []
  for (const step of (written.startsWith('/') ? written : `${home}/${written.replace(/^~\/?/, '')}`).split('/')) {
    if (step === '..') steps.pop()
    else if (step && step !== '.') steps.push(step)
  }
  return `/${steps.join('/')}`
}

const says = (write: (args: string[], seat: Seat) => string): Command =>
  function* (args, seat) {
    yield `${write(args, seat)}\n`
    return 0
  }

const endsWith = (code: number): Command =>
  function* () {
    yield ''
    return code
  }

/** The levels of a log in colour. */
const colored = (text: string) =>
  text.replace(/^(INFO|WARN|ERROR)/gm, (level) => `\x1b[${{ INFO: 32, WARN: 33, ERROR: 31 }[level]}m${level}\x1b[0m`)

const disks = [
  'Filesystem      Size  Used Avail Use% Mounted on',
  '/dev/vda1        40G   36G  3.6G  91% /',
  'tmpfs           2.0G  1.2M  2.0G   1% /run',
  '/dev/vdb1       200G   84G  116G  42% /srv',
]

/** Endless output comes in pieces, as from a program that takes its time. */
const linesAtOnce = 4000

const commands: Record<string, Command> = {
  help: says(() => `명령: ${Object.keys(commands).join(', ')}`),
  uname: says(([flag], { machine }) => (flag === '-a' ? `Linux ${machine.name} 6.1.0-sandbox #1 SMP x86_64 GNU/Linux` : 'Linux')),
  hostname: says((_, { machine }) => machine.name),
  whoami: says((_, { user }) => user),
  pwd: says(() => home),
  date: says((_, { machine }) => new Date(machine.now()).toUTCString()),
  uptime: says(() => ' up 42 days,  3:07,  1 user,  load average: 0.08, 0.12, 0.10'),
  echo: says((args) => args.join(' ')),
  df: says(() => disks.join('\n')),
  clear: says(() => '\x1b[2J\x1b[H'),
  true: endsWith(0),
  false: endsWith(1),
  *ls([folder = home], { machine }) {
    const path = pathOf(folder)
    const within = path === '/' ? path : `${path}/`
    const entries = [...machine.files.keys()].filter((file) => file.startsWith(within)).map((file) => file.slice(within.length))
    // Folders exist only as beginnings of file paths, so one without files counts as missing. The
    // exception is a disk with no files left, as after `rm -rf /`: there `ls` prints nothing and
    // succeeds.
    if (entries.length === 0 && machine.files.size > 0) {
      yield `ls: cannot access '${folder}': No such file or directory\n`
      return 2
    }
    // Cuts each path after its first slash and lets the set merge repeats: in `/home`,
    // `backups/2026-03-11.sql` is listed as `backups/`.
    const names = new Set(entries.map((entry) => entry.replace(/\/.*/, '/')))
    for (const name of [...names].sort()) yield name.endsWith('/') ? `\x1b[1;34m${name}\x1b[0m\n` : `${name}\n`
    return 0
  },
  *cat(paths, { machine }) {
    let code = 0
    for (const path of paths) {
      const text = machine.files.get(pathOf(path))
      // A missing file sets the exit code to 1, but the files after it are still printed.
      if (text === undefined) code = 1
      yield text === undefined ? `cat: ${path}: No such file or directory\n` : path.endsWith('.log') ? colored(text) : text
    }
    return code
  },
  *rm(args, { machine }) {
    const paths = args.filter((arg) => !arg.startsWith('-')).map(pathOf)
    for (const file of [...machine.files.keys()]) {
      // The added slash keeps `rm /home` from also taking a path such as `/home2/a`. A path that
      // matches nothing is passed over silently.
      if (paths.some((path) => file === path || file.startsWith(path === '/' ? path : `${path}/`))) machine.files.delete(file)
    }
    return 0
  },
  *systemctl([action, service = '']) {
    if (service !== 'messenger') {
      yield `Unit ${service}.service could not be found.\n`
      return 4
    }
    // Other actions succeed silently and change nothing, so `status` still reports the failure
    // after a `restart`.
    if (action !== 'status') return 0
    yield '\x1b[31m×\x1b[0m messenger.service - 메신저\n   Active: \x1b[31mfailed\x1b[0m (Result: exit-code)\n'
    return 3
  },
  *seq([last = '1']) {
    for (let first = 1; first <= Number(last); first += linesAtOnce) {
      // The last piece holds just what is left: `seq 9000` comes as 4000, 4000 and 1000 lines.
      const count = Math.min(linesAtOnce, Number(last) - first + 1)
      yield Array.from({ length: count }, (_, place) => `${first + place}\n`).join('')
    }
    return 0
  },
  *yes([word = 'y']) {
    // Never returns, so whoever reads it must stop pulling; collecting the whole output would not
    // end.
    for (;;) yield `${word}\n`.repeat(linesAtOnce)
  },
}

const wordsIn = (text: string) =>
  [...text.matchAll(/"([^"]*)"|'([^']*)'|(\S+)/g)].map(([, double, single, plain]) => double ?? single ?? plain ?? '')

/** Runs what stands between `&&`, `||` and `;`. Nothing of it ever reaches the machine that plays the server. */
export function* runLine(line: string, seat: Seat): Output {
  let code = 0
  let joint = ';'
  for (const piece of line.split(/(&&|\|\||;)/)) {
    if (['&&', '||', ';'].includes(piece)) {
      joint = piece
      continue
    }
    const [name = '', ...args] = wordsIn(piece)
    // A skipped piece leaves `code` as it was, so the next joint still judges the last command
    // that ran. In `false && echo a || echo b` the first `echo` is skipped with code 1, and that 1
    // lets the second one run.
    if (!name || (joint === '&&' && code !== 0) || (joint === '||' && code === 0)) continue
    // Looks at own keys only, so that a word like `toString` is not found as an inherited property
    // and called as a command.
    const command = Object.hasOwn(commands, name) ? commands[name] : undefined
    if (command) code = yield* command(args, seat)
    else {
      yield `sh: ${name}: command not found\n`
      code = 127
    }
  }
  return code
}
