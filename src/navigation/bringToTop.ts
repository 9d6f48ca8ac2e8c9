import { pageStack, push } from './navigation'

/** For a page of which there is one at most: it comes to the top, and what lay over it stays open below. */
export function bringToTop(path: string): void {
  const open = pageStack.pages.find((page) => page.path === path)
  if (open && open === pageStack.top) return
  void push(path)
  if (open) pageStack.close(open.key)
}
