// This adds functions that older browsers lack. All other code needs them, so it comes first.
import '~/platform/browser/fillGaps'
import { afterPaint } from '~/core/afterPaint'
import { showsApp } from '~/core/showsApp'
import { BoxDatabase, databaseName } from '~/platform/browser/boxes/BoxDatabase'
import { Vault } from '~/platform/browser/boxes/Vault'
import { readBrowserSettings } from '~/platform/browser/browserSettings'
import { hearSentPorts, type PhonePort } from '~/platform/phone/findPhonePorts'
import type { LaunchPicture } from './LaunchPicture'
import { runApp } from './runApp'

// This file is part of index.html and runs before the app's code has come. On the very first start it asks the user for
// consent; a logged-in user sees the main page as they have left it. Then the app itself is fetched: a phone that had
// to read it first would show nothing until then.

const splash = document.getElementById('splash') as HTMLElement
const code = document.getElementById('app-code') as HTMLLinkElement

/** The longest wait for the browser's database, which may never answer. */
const PATIENCE_MS = 2000
let isFetching = false
/** Whether the browser is too old; index.html then says so in place of the picture. */
const isTooOld = splash.getAttribute('role') === 'alert'

const earlyPorts: PhonePort[] = []
window.earlyPorts = earlyPorts
hearSentPorts((port) => earlyPorts.push(port))

// A web page in a frame of the app may lead to the app's address, with settings that this tab would keep. The app
// doesn't start there; `WebView` leads back.
if (!isTooOld && (top === window || !showsApp(top))) start()

function start(): void {
  if (askForConsent()) {
    afterPaint(fetchApp)
    return
  }
  setTimeout(fetchApp, PATIENCE_MS)
  showLaunchPicture().then((isShown) => (isShown ? afterPaint(fetchApp) : fetchApp()), fetchApp)
}

function fetchApp(): void {
  if (isFetching) return
  isFetching = true
  void runApp(code.href)
}

/**
 * Asks for consent until the app's code has run for the first time; false from then on, since that code knows whether
 * to ask.
 */
function askForConsent(): boolean {
  try {
    if (localStorage.getItem('app.started')) return false
    // Where nothing can be stored, this would ask at every start.
    localStorage.setItem('app.started', '')
  } catch {
    return false
  }
  const root = document.getElementById('root') as HTMLElement
  root.append((document.getElementById('first-page') as HTMLTemplateElement).content)
  // A page whose code was lost is loaded anew. The user has answered before that, and isn't asked twice.
  const tapped = sessionStorage.getItem('app.tapped')
  for (const button of root.querySelectorAll('button'))
    if (button.textContent === tapped) window.earlyTap = button
  root.onclick = ({ target }) => {
    const button = (target as HTMLElement).closest('button')
    if (!button) return
    window.earlyTap = button
    sessionStorage.setItem('app.tapped', button.textContent)
  }
  splash.remove()
  return true
}

/** Shows the stored launch picture; false when there is none for this version and these settings. */
async function showLaunchPicture(): Promise<boolean> {
  // A link may lead to another page or tab than the picture shows.
  if (location.pathname !== '/' || /[?&]tab/.test(location.search)) return false
  const settings = readBrowserSettings()
  const database = new BoxDatabase(databaseName(settings.profile))
  const [stored, login, lock, vault] = await Promise.all([
    database.read('user_data', 'launch_picture'),
    database.read('user_data', 'session_id'),
    database.read('user_data', 'teenager_pw'),
    Vault.find(database),
  ])
  // An app that is locked for children shows nobody. The login may be gone alone: a window that stays open after the
  // browser's data were cleared goes on keeping its picture.
  if (!stored?.sealed || !login || !vault || lock?.value) return false
  const picture = (await vault.unseal(stored)) as unknown as LaunchPicture
  if (picture.code !== code.href || picture.settings !== JSON.stringify(settings)) return false
  await Promise.all((splash.dataset.styles ?? '').split(' ').map(addStyles))
  if (isFetching) return false
  splash.style.placeItems = 'stretch'
  splash.innerHTML = picture.html
  splash.onclick = ({ target }) => {
    window.earlyTap = target as HTMLElement
  }
  // The page's policy forbids styles in HTML, so they are set here.
  for (const element of splash.querySelectorAll<HTMLElement>('[data-style]'))
    element.style.cssText = element.dataset.style ?? ''
  // The first frame doesn't wait for the pictures, each of which keeps a phone busy.
  afterPaint(() => {
    for (const image of splash.querySelectorAll('img')) image.src = image.dataset.src ?? ''
  })
  return true
}

function addStyles(address: string): Promise<unknown> {
  const link = document.createElement('link')
  link.rel = 'stylesheet'
  link.href = address
  return new Promise((loaded, failed) => {
    link.onload = loaded
    link.onerror = failed
    document.head.append(link)
  })
}
