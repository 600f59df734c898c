const esc = '\\x1b'
const bel = '\\x07'
/** Titles, links and marks. First, since the rule for short sequences would take only their beginning. */
const systemCommands = new RegExp(`${esc}\\][^${bel}${esc}]*(?:${bel}|${esc}\\\\)`, 'g')
/** Colours and movements, and the sequences of two characters. */
const controlSequences = new RegExp(`${esc}(?:\\[[0-?]*[ -/]*[@-~]|[@-Z\\\\-_])`, 'g')

/** What a terminal would show, as plain text. */
export const stripTerminalEscapes = (text: string): string => text.replaceAll(systemCommands, '').replaceAll(controlSequences, '')
