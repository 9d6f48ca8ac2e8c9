import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'
import { otherApps } from '../src/media/web/otherApps.ts'

/**
 * The settings that name addresses of web pages, which frames may show. At the other addresses lie uploads of
 * strangers.
 */
const pageSettings = ['VITE_WEB_URL', 'VITE_API_URL', 'VITE_TRUSTED_WEB_ORIGINS', 'VITE_HUAWEI_TERMS_URL']

/** Writes the rules for what the page may load and run, whatever a stranger's text gets into it. */
export function contentPolicy(html: string, settings: Readonly<Record<string, unknown>>, dev = false) {
  const hosts = plainHosts(settings)
  const sockets = hosts.map((host) => host.replace('http:', 'ws:'))
  // The development server puts its styles and its start script into the page while it runs.
  const inline = (tag: 'script' | 'style') => (dev ? ["'unsafe-inline'"] : hashesOf(html, tag))
  const rules = {
    'default-src': ["'none'"],
    'script-src': ["'self'", ...inline('script')],
    'style-src': ["'self'", ...inline('style'), ...(dev ? [] : hashesOfAttributes(html))],
    'worker-src': ["'self'", 'blob:'],
    // Drawing a picture while the page closes counts as a connection.
    'connect-src': ["'self'", 'https:', 'wss:', 'blob:', 'data:', ...hosts, ...sockets],
    'img-src': ["'self'", 'https:', 'blob:', 'data:', ...hosts],
    'media-src': ["'self'", 'https:', 'blob:', ...hosts],
    'font-src': ["'self'"],
    'manifest-src': ["'self'"],
    // Frames show web pages of the service, and the pages to which they lead. The sandbox refuses links to other apps,
    // and their page stays; a refusal by these rules would take it away. Each scheme has to be named: "*" means web pages.
    'frame-src': ["'self'", 'https:', ...otherApps, ...plainHosts(settings, pageSettings)],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
  }
  return Object.entries(rules)
    .map(([name, sources]) => [name, ...sources].join(' '))
    .join('; ')
}

/** The services that the build names without https, such as the local one, seen from a phone on the same network. */
function plainHosts(settings: Readonly<Record<string, unknown>>, names?: readonly string[]): string[] {
  const addresses = Object.entries(settings)
    .filter(([name]) => names?.includes(name) ?? name.startsWith('VITE_'))
    .flatMap(([, value]) => String(value).split(','))
    .map((address) => address.trim())
    .filter((address) => address.startsWith('http://') && URL.canParse(address))
  return [...new Set(addresses.map((address) => new URL(address).origin))]
}

/** Allows the scripts or styles that index.html itself has between its tags. */
function hashesOf(html: string, tag: 'script' | 'style'): string[] {
  const elements = html.matchAll(new RegExp(`<${tag}(?![^>]*\\ssrc=)[^>]*>(.*?)</${tag}>`, 'gs'))
  return [...elements].map(([, text = '']) => hashOf(text))
}

/** Allows the styles that index.html itself has in `style` attributes. */
function hashesOfAttributes(html: string): string[] {
  const styles = new Set([...html.matchAll(/ style="([^"]*)"/g)].map(([, text = '']) => hashOf(text)))
  return styles.size > 0 ? ["'unsafe-hashes'", ...styles] : []
}

const hashOf = (text: string) => `'sha256-${createHash('sha256').update(text).digest('base64')}'`

/** Writes the policy into index.html, before everything for which it has to hold. */
export function writeContentPolicy(): Plugin {
  let settings: Readonly<Record<string, unknown>> = {}
  return {
    name: 'content-policy',
    configResolved({ env }) {
      settings = env
    },
    transformIndexHtml: {
      order: 'post',
      handler: (html, { server }) => [
        {
          tag: 'meta',
          attrs: {
            'http-equiv': 'Content-Security-Policy',
            content: contentPolicy(html, settings, Boolean(server)),
          },
          injectTo: 'head-prepend',
        },
      ],
    },
  }
}
