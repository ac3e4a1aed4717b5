import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  plugins: [react()],
  // the sandbox serves the app and its API from one address
  appType: 'mpa',
  build: {
    target: 'es2022',
    rolldownOptions: { input: ['index.html', 'app.html'] },
  },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm', '@noble/hashes'] },
  worker: { format: 'es' },
})
