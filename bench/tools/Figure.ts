/** A measurement; `npm run bench` fails when the value is above the limit. */
export interface Figure {
  readonly name: string
  readonly value: number
  readonly unit: string
  readonly limit: number
}
