/** Whether the app itself stands in a window; of a foreign one nobody can tell. */
export function showsApp(page: Window | null): boolean {
  try {
    // A part of index.html that stays there.
    return page?.document.getElementById('first-page') != null
  } catch {
    return false
  }
}
