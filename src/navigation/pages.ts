import type { ComponentType } from 'react'
import { Code } from '~/core/Code'
import { perEdition } from '~/core/editions'

/** What a location holds for its page. */
interface PageLocation {
  /** The part of the path after the page's own; empty when it has none. */
  readonly id: string
  query(name: string): string | null
  /** What the opener handed over beside the location. */
  readonly extra: unknown
}

export type LoadView<Props> = () => Promise<{ default: ComponentType<Props> }>

interface PageOptions<Props> {
  /** Fetches the page, which is the default export of its file. */
  readonly load: LoadView<Props>
  /** The same page of the `nolo` edition, where its layout is another one. */
  readonly nolo?: LoadView<Props>
  /**
   * What the page takes from its location. Nothing in a location can fail: what is missing or malformed
   * falls back. An extra is checked by its page when it is a record.
   */
  readonly read?: (location: PageLocation) => NoInfer<Props>
  /** The name of the feature behind the page, for features that can be switched off. */
  readonly feature?: string
}

export interface PageSpec {
  /** With ":name" at its end when the page takes an id. */
  readonly path: string
  readonly code: Code<ComponentType<any>>
  readonly feature: string | null
  /** Answers false while the feature is switched off; nothing of the page can be opened then. */
  available(): boolean
  readonly read: (location: PageLocation) => object
}

/**
 * A page of a feature, declared in the feature's `public.ts`:
 *
 *     export const pages = {
 *       visitor: page('/visitor', { load: () => import('./visitors/VisitorPage') }),
 *     }
 */
export function page<Props extends object>(
  path: string,
  { load, nolo, read, feature }: PageOptions<Props>,
): PageSpec {
  const loadOfEdition = perEdition({ common: load, nolo: nolo ?? load })
  const code = new Code(async () => (await loadOfEdition()()).default)
  return { path, code, feature: feature ?? null, available: () => true, read: read ?? (() => ({})) }
}

const byFirstPart = new Map<string, PageSpec>()

/** Joins the pages of a feature to the app. */
export function addPages(pages: Readonly<Record<string, PageSpec>>): void {
  for (const spec of Object.values(pages)) {
    const name = firstPartOf(spec.path)
    if (byFirstPart.has(name)) throw new Error(`Two pages stand at /${name}`)
    byFirstPart.set(name, spec)
  }
}

export const allPages = (): readonly PageSpec[] => [...byFirstPart.values()]

/** The page at a path, and the id in it; null when no page stands there. */
export function findPage(path: string): { page: PageSpec; id: string } | null {
  const [, , ...rest] = path.split('/')
  const page = byFirstPart.get(firstPartOf(path))
  if (!page || rest.length !== (page.path.includes(':') ? 1 : 0)) return null
  return { page, id: decoded(rest[0] ?? '') }
}

/** The code of the page at a path; of the one that stands for all others where there is none. */
export const codeAt = (path: string): Code<ComponentType<any>> | null =>
  (findPage(path) ?? findPage('/feature-unavailable'))?.page.code ?? null

/** Fetches the code of a page to which the user is about to go. */
export const fetchAhead = (path: string): void => void codeAt(path)?.load()

/** What the page of a location is given. */
export function readLocation(path: string, query: string, extra: unknown = null): object {
  const found = findPage(path)
  const values = new URLSearchParams(query)
  return found?.page.read({ id: found.id, query: (name) => values.get(name), extra }) ?? {}
}

const firstPartOf = (path: string): string => path.split('/')[1] ?? ''

function decoded(part: string): string {
  try {
    return decodeURIComponent(part)
  } catch {
    return part
  }
}
