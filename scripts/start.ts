// Starts the application from its sources.
if (!process.env.DISPLAY && !process.env.WAYLAND_DISPLAY) {
  console.error('Orvel Local needs a screen, and this session has none. Please start it from a desktop.')
  process.exit(1)
}
await import('./prepare.ts')
await import('../src/main/main.ts')
