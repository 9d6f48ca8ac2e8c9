/** For a page without a title to see: screen readers say its name when it opens, and find its beginning. */
export const HiddenTitle = ({ name }: { name: string }) => (
  <h1 style={{ position: 'absolute' }} aria-label={name} />
)
