import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Browser, chromium } from '@playwright/test'
import { findBrowser } from '../../scripts/browser.mjs'

const koreanFonts = fileURLToPath(new URL('../../node_modules/pretendard/dist/public/static', import.meta.url))

/** A browser that reaches this machine only, with the same Korean font on every machine. */
export function launchBrowser(folder: string): Promise<Browser> {
  const fonts = join(folder, 'fonts.conf')
  writeFileSync(fonts, `<fontconfig><include ignore_missing="yes">/etc/fonts/fonts.conf</include><dir>${koreanFonts}</dir></fontconfig>`)
  return chromium.launch({
    executablePath: findBrowser(),
    args: [
      '--disable-gpu',
      '--disable-background-networking',
      '--disable-component-update',
      // Calls: the browser plays a microphone of its own, and peers on this machine may meet.
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--allow-loopback-in-peer-connection',
      '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
    ],
    env: { ...process.env, FONTCONFIG_FILE: fonts },
  })
}
