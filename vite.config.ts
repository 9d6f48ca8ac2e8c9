import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'

const service = `http://127.0.0.1:${process.env.SERVICE_PORT ?? 8788}`

export default defineConfig({
  plugins: [react()],
  resolve: { alias: { '~': new URL('./src', import.meta.url).pathname } },
  // The app's own pictures live under /assets, so the bundles go elsewhere.
  build: { assetsDir: 'js', target: 'es2022' },
  server: {
    // What the local service answers; uploads go to its root, as a bucket's signed addresses do.
    proxy: {
      '^/(api|line2|cdn|bucket|user|web|map)/': service,
      '^/(config\\.json|help|control)$': service,
      '/ws/': { target: service.replace('http', 'ws'), ws: true },
    },
  },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'service/**/*.test.ts', 'scripts/**/*.test.ts'],
    environment: 'node',
    restoreMocks: true,
  },
})
