interface BannerTier {
  readonly background: string
  /** The colours of the count and the words beside it: inside, and around them. */
  readonly colors: readonly [fill: string, edge: string]
  /** The animation behind each new count, with its size and place. */
  readonly burst?: {
    readonly name: string
    readonly size: number
    readonly left: number
    readonly top: number
  }
}

const tier = (picture: string, colors: BannerTier['colors'], burst?: BannerTier['burst']): BannerTier => ({
  background: `assets/images/call/simple_gift_bg_${picture}.png`,
  colors,
  burst,
})
const burst = (number: number, size: number, left: number, top: number) => ({
  name: `assets/json/ani_gift_effect_${number}.json`,
  ...{ size, left, top },
})

/** The looks of banners, from the plainest gifts to the dearest. */
const tiers = [
  tier('00', ['#FFFFFF', '#F2548A']),
  tier('02', ['#FFF3C4', '#F07A1E'], burst(2, 105, -14, -16)),
  tier('03', ['#FFE9B8', '#E5342F'], burst(3, 140, -28, -30)),
  tier('04', ['#FFE1F5', '#C01FA6'], burst(4, 230, -70, -74)),
  tier('05', ['#F1E6FF', '#4A2BE0'], burst(5, 250, -78, -84)),
] as const

export const tierOf = (level: number): BannerTier =>
  tiers[Math.min(Math.max(level, 1), tiers.length) - 1] ?? tiers[0]
