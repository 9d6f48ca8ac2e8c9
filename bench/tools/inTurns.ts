export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0

/**
 * Measures several things in turns, round after round, and gives the median of each. What slows the machine for a while
 * slows all of them alike, so their ratio still holds.
 */
export async function inTurns<Name extends string>(
  rounds: number,
  measures: Readonly<Record<Name, () => Promise<number>>>,
): Promise<Record<Name, number>> {
  const all = Object.entries(measures) as [Name, () => Promise<number>][]
  const values = new Map(all.map(([name]) => [name, [] as number[]]))
  for (let round = 0; round < rounds; round++) {
    for (const [name, measure] of all) values.get(name)?.push(await measure())
  }
  return Object.fromEntries([...values].map(([name, each]) => [name, median(each)])) as Record<Name, number>
}
