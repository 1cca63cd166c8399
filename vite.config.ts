import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'src/window',
  plugins: [react()],
  build: {
    outDir: '../../dist',
    emptyOutDir: true,
    target: 'chrome120',
    // The page's policy lets fonts come from files only.
    assetsInlineLimit: 0,
    // The page comes from this machine's own disk: one file is as quick as many.
    chunkSizeWarningLimit: 5000,
  },
})
