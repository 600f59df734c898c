import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'

const setupFiles = 'scripts/unit-test-setup.ts'

/**
 * A `.test.ts` runs in plain Node, a `.test.tsx` on a page, with components and hooks compiled as in the build. A
 * `.test.ts` that needs a page says so in its first line: `// @vitest-environment happy-dom`.
 */
export default defineConfig({
  plugins: [react({ compiler: true })],
  resolve: { tsconfigPaths: true },
  test: {
    restoreMocks: true,
    testTimeout: 15_000,
    unstubGlobals: true,
    projects: [
      { extends: true, test: { name: 'node', include: ['src/**/*.test.ts'], setupFiles } },
      // Each file gets a fresh context in a process that stays, which spares loading the page and React anew.
      {
        extends: true,
        test: { name: 'page', include: ['{src,sandbox}/**/*.test.tsx'], setupFiles, environment: 'happy-dom', pool: 'vmForks' },
      },
      {
        extends: true,
        test: { name: 'sandbox', include: ['{sandbox,scripts,bench}/**/*.test.ts'], testTimeout: 20_000, hookTimeout: 30_000 },
      },
    ],
  },
})
