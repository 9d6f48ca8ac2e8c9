import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'
import { writeContentPolicy } from './scripts/contentPolicy.ts'
import { writeFirstPage } from './scripts/firstPage.ts'
import { readAtOnce } from './scripts/readAtOnce.ts'

// The service names its own addresses by the host that the page has asked.
const service = { target: `http://127.0.0.1:${process.env.SERVICE_PORT ?? 8788}`, changeOrigin: false }

/** The beginning of the name of a page that the edition of this build shows in its own way. */
const own = process.env.VITE_EDITION === 'nolo' ? 'Nolo' : ''

/** From 25 on Node.js has a localStorage of its own, which keeps nothing and hides the page's. */
const NO_STORE = '--no-experimental-webstorage'

/** Matches files of src/. A renamed one stops the build: the start would be slower without a word. */
function filesAt(...paths: string[]) {
  const lost = paths.filter((path) => !existsSync(`src/${path}.ts`) && !existsSync(`src/${path}.tsx`))
  if (lost.length > 0) throw new Error(`vite.config.ts names files that are gone: ${lost}`)
  return (id: string) => paths.some((path) => id.replaceAll('\\', '/').includes(`/src/${path}.`))
}

// The main page comes as one file with its first tab.
const mainPage = filesAt(
  'app/memberFeatures',
  'app/tabs/MainTabShell',
  'app/tabs/mainTabs',
  `home/page/${own}HomePage`,
)
// What opens other apps, as the login page can before the main page's code is there.
const otherApps = filesAt(
  'core/untilBack',
  'core/sdk/WeChatService',
  'platform/browser/openApp',
  'platform/browser/hostDialog',
  'platform/browser/channels/wechat',
)
// What begins with a login, with the messaging and the positions of a browser.
const begin = filesAt(
  'app/loginStarts',
  'platform/browser/im/createBrowserImEngine',
  'platform/browser/files/pickFiles',
  'platform/browser/audio/LoudnessMeter',
  'platform/browser/audio/recordCompressed',
  'platform/browser/channels/laterChannels',
  'platform/browser/channels/places',
)

export default defineConfig({
  plugins: [react(), writeFirstPage(), writeContentPolicy(), readAtOnce()],
  resolve: { alias: { '~': fileURLToPath(new URL('./src', import.meta.url)) } },
  // The app's own pictures live under /assets, so the bundles go elsewhere.
  build: {
    assetsDir: 'js',
    license: { fileName: 'licences/packages.md' },
    target: 'es2022',
    // The oldest browsers that can run the app; index.html tells the others.
    cssTarget: ['chrome111', 'safari17', 'ios17', 'firefox125'],
    // Every browser that can run the app does this by itself.
    modulePreload: { polyfill: false },
    // Each file costs a slow phone some ms, however small it is.
    rolldownOptions: {
      // On a slow machine a table of what took long would look like a fault.
      checks: { bundlerTimings: false },
      output: {
        // What several pages share would be named after all of them.
        chunkFileNames: ({ name }) => `js/${name.split('~')[0]}-[hash].js`,
        assetFileNames: ({ names: [name = ''] }) => `js/${name.split(/~|\.\w+$/)[0]}-[hash][extname]`,
        codeSplitting: {
          groups: [
            { name: 'index', tags: ['$initial'], priority: 4 },
            // With what it shares with the other edition's, which this build never loads.
            { name: 'login', test: filesAt(`account/login/${own}LoginLandingPage`), priority: 3 },
            { name: 'phoneLogin', test: filesAt(`account/login/${own}PhoneLoginPage`), priority: 2 },
            { name: 'sealing', test: filesAt('net/sealing'), priority: 2 },
            { name: 'otherApps', test: otherApps, priority: 2 },
            { name: 'main', test: mainPage, priority: 1 },
            // The terms are read before the login.
            { name: 'web', test: filesAt('media/web/WebViewPage'), priority: 0.7 },
            { name: 'begin', test: begin, priority: 0.5 },
            { name: 'shared', test: /^(?!.*@noble)/, minShareCount: 3 },
          ],
        },
      },
    },
  },
  server: {
    // What the local service answers; uploads go to its root, as a bucket's signed addresses do.
    proxy: {
      '^/(api|line2|cdn|bucket|user|social|web|map)/': service,
      '^/(config\\.json|help|control)$': service,
      '/ws/': { ...service, ws: true },
    },
  },
  test: {
    environment: 'node',
    // They begin quicker than processes.
    pool: 'threads',
    execArgv: process.allowedNodeEnvironmentFlags.has(NO_STORE) ? [NO_STORE] : [],
    projects: [
      {
        // These share their workers, which takes half the time; `setUp.ts` keeps them apart.
        extends: true,
        test: {
          name: 'rules',
          include: ['src/**/*.test.ts', 'service/**/*.test.ts', 'scripts/**/*.test.ts'],
          exclude: ['src/app/**'],
          isolate: false,
        },
      },
      {
        // A whole app or a page leaves too much behind for that.
        extends: true,
        test: {
          name: 'whole',
          include: ['src/app/**/*.test.ts', 'src/**/*.test.tsx'],
        },
      },
    ],
    setupFiles: 'src/testing/setUp.ts',
    restoreMocks: true,
    clearMocks: true,
    // A busy machine takes its time: these end only what hangs, and no test needs limits of its own.
    testTimeout: 120_000,
    hookTimeout: 120_000,
  },
})
