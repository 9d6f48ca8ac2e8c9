import type { ComponentType } from 'react'
import { Code } from '~/core/Code'
import { perEdition } from '~/core/editions'

/** The parts of a location that a page can read. */
interface PageLocation {
  /** The id at the end of the path; "" when there is none. */
  readonly id: string
  query(name: string): string | null
  /** A value that the opener handed over beside the location; null when there is none. */
  readonly extra: unknown
}

export type LoadView<Props> = () => Promise<{ default: ComponentType<Props> }>

interface PageOptions<Props> {
  /** Fetches the page's file, whose default export is the page. */
  readonly load: LoadView<Props>
  /** The page of the `nolo` edition, if its layout is different. */
  readonly nolo?: LoadView<Props>
  /**
   * Makes the page's props from its location. A missing or malformed value gives a default, never an error. An extra is
   * checked by its page when it is a record.
   */
  readonly read?: (location: PageLocation) => NoInfer<Props>
  /** The name of the feature behind the page, for features that can be switched off. */
  readonly feature?: string
  /**
   * Whether the page is open only once: when it is opened again, the copy below closes. Two of it would spoil a draft or a
   * call that they share, or lie in the way of a user who goes back. What is entered there has to outlive the page.
   */
  readonly once?: boolean
}

export interface PageSpec {
  /** The path; it ends with ":name" when the page takes an id. */
  readonly path: string
  readonly code: Code<ComponentType<any>>
  readonly feature: string | null
  readonly once: boolean
  /** Whether the page's feature is switched on; otherwise the page can't be opened. */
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
  { load, nolo, read, feature, once = false }: PageOptions<Props>,
): PageSpec {
  const loadOfEdition = perEdition({ common: load, nolo: nolo ?? load })
  const code = new Code(async () => (await loadOfEdition()()).default)
  return { path, code, feature: feature ?? null, once, available: () => true, read: read ?? (() => ({})) }
}

const byFirstPart = new Map<string, PageSpec>()

/** Makes a feature's pages known to the app. */
export function addPages(pages: Readonly<Record<string, PageSpec>>): void {
  for (const spec of Object.values(pages)) {
    const name = firstPartOf(spec.path)
    if (byFirstPart.has(name)) throw new Error(`Two pages stand at /${name}`)
    byFirstPart.set(name, spec)
  }
}

export const allPages = (): readonly PageSpec[] => [...byFirstPart.values()]

/** Finds the page at a path, and the id in the path; null when there is no such page. */
export function findPage(path: string): { page: PageSpec; id: string } | null {
  const [, , ...rest] = path.split('/')
  const page = byFirstPart.get(firstPartOf(path))
  if (!page || rest.length !== (page.path.includes(':') ? 1 : 0)) return null
  return { page, id: decoded(rest[0] ?? '') }
}

/** The code of the page at a path. A path without a page gives the code of the page that says so. */
export const codeAt = (path: string): Code<ComponentType<any>> | null =>
  (findPage(path) ?? findPage('/feature-unavailable'))?.page.code ?? null

/** Fetches the code of a page to which the user is about to go. */
export const fetchAhead = (path: string): void => void codeAt(path)?.load()

/** The props of the page at a location. */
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
