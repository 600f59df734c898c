const isMac = /Mac|iPod|iPhone|iPad/.test(navigator.platform) || navigator.userAgent.includes('Mac')

/** The key of keyboard shortcuts, as it is written on this machine. */
export const commandKey = isMac ? '⌘' : 'Ctrl'
