// Finds a Chromium for the journeys and the measurements.
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'
import { run } from './prepare.mjs'

const browsers = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
]

/** Where macOS and Windows keep theirs, in no folder of PATH. */
const usualPlaces = [
  ...['Google Chrome', 'Chromium', 'Microsoft Edge'].map(
    (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
  ),
  ...['ProgramFiles', 'ProgramFiles(x86)', 'LOCALAPPDATA'].flatMap((folder) =>
    ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'].map((file) =>
      join(process.env[folder] ?? '', file),
    ),
  ),
]

/** Gives the path of the first of these programs that is installed; null when none is. */
function findProgram(names) {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      const file = join(folder, process.platform === 'win32' ? `${name}.exe` : name)
      if (existsSync(file)) return file
    }
  }
  return null
}

/**
 * The program of a browser that shows and plays what the whole one does for two thirds of the work, but has no
 * notifications.
 */
const lightBrowser = 'chromium-headless-shell'

/** Gives the path of a Chromium. Installs Debian's when there is none and the rights suffice. */
export async function findBrowser() {
  const found = process.env.CHROMIUM || findProgram(browsers) || usualPlaces.find(existsSync)
  if (found) return found
  const downloaded = chromium.executablePath()
  if (downloaded && existsSync(downloaded)) return downloaded
  if (process.getuid?.() === 0 && findProgram(['apt-get'])) {
    console.log('Installing Chromium …')
    const quiet = { quiet: true, env: { DEBIAN_FRONTEND: 'noninteractive' } }
    await run('apt-get', ['update', '-qq'], quiet)
    await run('apt-get', ['install', '-y', '-qq', 'chromium', lightBrowser, 'fonts-noto-cjk'], quiet)
    const installed = findProgram(browsers)
    if (installed) return installed
  }
  throw new Error('A Chromium is needed: install one, or name its program in the setting CHROMIUM.')
}

/**
 * Starts a browser with a pretended microphone and a camera that gives `pictures` a second; with `light` the light
 * browser, if it is installed. `hosts` maps names to addresses: `{ 'service.test': '127.0.0.1:8787' }`.
 */
export async function launchBrowser({ pictures = 20, light = false, hosts = {}, ...options } = {}) {
  const places = Object.entries(hosts).map(([name, address]) => `MAP ${name} ${address}`)
  const lightPath = light && !process.env.CHROMIUM && findProgram([lightBrowser])
  return chromium.launch({
    executablePath: lightPath || (await findBrowser()),
    args: [
      '--use-fake-ui-for-media-stream',
      `--use-fake-device-for-media-stream=fps=${pictures}`,
      '--autoplay-policy=no-user-gesture-required',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      ...(places.length > 0 ? [`--host-resolver-rules=${places}`] : []),
    ],
    ...options,
  })
}
