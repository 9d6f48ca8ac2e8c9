// Finds a Chromium for the journeys and the measurements.
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'
import { commandExists, fail, run } from './prepare.mjs'

const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
]

function onPath() {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      const file = join(folder, process.platform === 'win32' ? `${name}.exe` : name)
      if (existsSync(file)) return file
    }
  }
  return null
}

function known() {
  const own = chromium.executablePath()
  return process.env.CHROMIUM || onPath() || (own && existsSync(own) ? own : null)
}

/** The path of a Chromium; installs Debian's where it may. */
export async function findBrowser() {
  const found = known()
  if (found) return found
  if (process.getuid?.() === 0 && commandExists('apt-get')) {
    console.log('Installing Chromium …')
    const quiet = { quiet: true, env: { DEBIAN_FRONTEND: 'noninteractive' } }
    await run('apt-get', ['update', '-qq'], quiet)
    await run('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], quiet)
    const installed = onPath()
    if (installed) return installed
  }
  return fail('A Chromium is needed: install one, or name its program in the setting CHROMIUM.')
}

/** A browser with a pretended camera and microphone, as the journeys use it. */
export async function launchBrowser(options = {}) {
  return chromium.launch({
    executablePath: await findBrowser(),
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      '--autoplay-policy=no-user-gesture-required',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
    ],
    ...options,
  })
}
