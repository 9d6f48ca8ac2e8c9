/**
 * Choices for a person or picture that are always the same for the same seed. Neighbouring numbers are spread evenly
 * over each list, so that seventy people don't share a haircut by bad luck.
 */
export class Traits {
  private step = 0
  private readonly start: number

  constructor(seed: string | number) {
    this.start = typeof seed === 'number' ? seed + 1 : hash(seed)
  }

  /** The next number from 0 up to 1. */
  next(): number {
    const round = Math.floor(this.step / slopes.length)
    const slope = slopes[this.step % slopes.length]! + round * Math.SQRT1_2
    this.step += 1
    return (this.start * slope) % 1
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)]!
  }

  between(low: number, high: number): number {
    return Math.round((low + this.next() * (high - low)) * 10) / 10
  }

  chance(share: number): boolean {
    return this.next() < share
  }
}

// The steps from seed to seed, one for each choice. Multiples of these roots never repeat. Roots near a whole or a half
// number are left out: with them neighbours, or every second person, would look alike.
const slopes = Array.from({ length: 90 }, (_, at) => Math.sqrt(at + 2) % 1).filter(
  (part) => Math.abs((part % 0.5) - 0.25) < 0.13,
)

function hash(text: string): number {
  let value = 7
  for (const letter of text) value = (value * 31 + letter.codePointAt(0)!) % 1_000_003
  return value
}
