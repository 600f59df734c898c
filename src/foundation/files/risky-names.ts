const riskyName = /\.(exe|scr|bat|cmd|com|msi|dll|jar|js|jse|vbs|vbe|ps1|wsf|hta|lnk|reg|sh|app|dmg|pkg|iso|img|docm|xlsm|pptm|dotm)$/i

/** Windows passes over blanks and dots at the end of a name. */
const withoutEnd = (name: string) => name.replace(/[\s.]+$/, '')

/** Whether a mail marks such an attachment. */
export const isRiskyAttachmentName = (name: string): boolean => riskyName.test(withoutEnd(name))

const startedEndings = [
  // Programs and scripts
  'pif|cpl|msc|gadget|chm|hlp|shb|shs|sct|vb|ws|wsb|wsc|wsh|ps1xml|ps2|psc1|psd1|psm1|diagcab|diagcfg|diagpkg|job|xbap|jnlp',
  'command|tool|term|terminal|action|workflow|scpt|scptd|applescript|prefpane|saver|osax|kext|run|bin|appimage|bash|csh|fish|ksh|tcsh|zsh',
  'py|pyc|pyo|pyw|pyz|pyzw|pl|rb|rbw|lua|tcl|ahk|au3|a3x|ade|mde|accde|accdr',
  // What installs programs, extensions, certificates or settings
  'msp|mst|msu|msix|msixbundle|appx|appxbundle|appinstaller|application|vsto|inf|ins|isp|prf|theme|themepack|deskthemepack|webpnp',
  'mpkg|mobileconfig|mobileprovision|provisionprofile|shortcut|deb|rpm|snap|flatpak|flatpakref|flatpakrepo|apk|ipa',
  'crx|xpi|vsix|oxt|xll|wll|xla|xlam|ppa|ppam|cer|crt|der|p7b|p12|pfx|pem',
  // Shortcuts, connections, playlists and disk images
  '[a-z]+-ms|[a-z]+loc|url|website|desktop|scf|xnk|mapimail|desklink|osdx|mad|maf|mag|mam|maq|mar|mas|mau|mav|maw',
  'rdp|wcx|ica|vnc|ovpn|iqy|oqy|rqy|dqy|odc|udl|asx|wax|wvx|m3u|m3u8|pls|vhd|vhdx|sparseimage|sparsebundle|toast',
]
const startedName = new RegExp(`\\.(${startedEndings.join('|')})$`, 'i')

/**
 * Whether Windows, macOS or a Linux desktop would run, install or follow such a file when it is opened, instead of showing it.
 * Without a name nobody can tell.
 */
export function isStartedByOpening(name: string): boolean {
  const known = withoutEnd(name)
  return !known || riskyName.test(known) || startedName.test(known)
}
