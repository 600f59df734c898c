import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

/** The client as every host loads it. Addresses are relative, since each host serves it below a path of its own. */
export default defineConfig({
  base: './',
  plugins: [react({ compiler: true }), tailwindcss()],
  resolve: { tsconfigPaths: true },
  build: { target: 'es2023', chunkSizeWarningLimit: 1500 },
})
