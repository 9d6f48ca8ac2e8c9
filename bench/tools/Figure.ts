/** One measurement; `npm run bench` fails when it is above its limit. */
export interface Figure {
  readonly name: string
  readonly value: number
  readonly unit: string
  readonly limit: number
}
