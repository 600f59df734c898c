import { defineConfig } from '@playwright/test'
import { findBrowser, headlessShell } from './scripts/browser.mjs'

export default defineConfig({
  testDir: 'e2e',
  timeout: 180_000,
  expect: { timeout: 15_000 },
  fullyParallel: true,
  // A test that passes only at a later try is listed as flaky: a race to find, in the test or in the product.
  retries: 2,
  workers: process.env.CI ? 4 : undefined,
  reporter: [['list'], ['./e2e/support/closing-line.ts']],
  use: {
    viewport: { width: 1440, height: 900 },
    actionTimeout: 30_000,
    locale: 'ko-KR',
    timezoneId: 'Asia/Seoul',
    launchOptions: {
      executablePath: findBrowser(headlessShell),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        // Calls: the browser plays a microphone of its own, and peers on this machine may meet.
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        '--allow-loopback-in-peer-connection',
      ],
    },
    trace: process.env.TRACE ? 'retain-on-failure' : 'off',
  },
})
