import { pageStack, push } from './navigation'

/**
 * Opens a page on top and closes its earlier copy, so that it exists only once. Pages that lay over that copy stay
 * open. `location` may add a query to the path. Resolves as `push` does.
 */
export async function bringToTop(path: string, location = path, extra: unknown = null): Promise<unknown> {
  const open = pageStack.pages.find((page) => page.path === path)
  if (open && open === pageStack.top) return
  const closed = push(location, extra)
  if (open) pageStack.close(open.key)
  return closed
}
