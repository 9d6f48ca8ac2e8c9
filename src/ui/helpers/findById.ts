/** The element of a record's list that the record's own id names. */
export function findById<T extends { readonly id: unknown }>(
  list: readonly T[],
  { id }: { readonly id: unknown },
): T | null {
  return list.find((item) => item.id === id) ?? null
}
