/**
 * The title of a page that shows none: screen readers say it when the page opens, and find the page's beginning by it.
 */
export const HiddenTitle = ({ name }: { name: string }) => (
  <h1 style={{ position: 'absolute' }} aria-label={name} />
)
