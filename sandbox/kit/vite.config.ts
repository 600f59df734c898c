import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

/** The page of all kit pieces, as static files that any path can serve: `npx vite build --config sandbox/kit/vite.config.ts`. */
export default defineConfig({
  root: fileURLToPath(new URL('.', import.meta.url)),
  base: './',
  plugins: [react({ compiler: true }), tailwindcss()],
  resolve: { tsconfigPaths: true },
  build: { target: 'es2023', outDir: '../../dist-kit', emptyOutDir: true, chunkSizeWarningLimit: 1500 },
})
