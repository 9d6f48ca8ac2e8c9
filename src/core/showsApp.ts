/** Whether a window shows this app; false for a page of another origin, into which nobody can look. */
export function showsApp(page: Window | null): boolean {
  try {
    // This element of index.html stays as long as the page.
    return page?.document.getElementById('first-page') != null
  } catch {
    return false
  }
}
