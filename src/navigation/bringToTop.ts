import { pageStack, push } from './navigation'

/**
 * Opens a page on top and closes its earlier copy, so that it exists only once. Pages that lay over that copy stay
 * open. `location` may add a query to the path.
 */
export function bringToTop(path: string, location = path): void {
  const open = pageStack.pages.find((page) => page.path === path)
  if (open && open === pageStack.top) return
  void push(location)
  if (open) pageStack.close(open.key)
}
