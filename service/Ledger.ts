/** An entry in the wallet of a user. */
export interface LedgerLine {
  /** ms since the epoch */
  readonly time: number
  /** What for, in the user's words: "聊天消息". */
  readonly title: string
  /** Below zero for what was spent. */
  readonly coins: number
  /** In fen: what others' coins have earned the user. */
  readonly cash: number
  /** With whom; 0 for nobody. */
  readonly friendId: number
  /** Whether the user has paid for the coins; otherwise they were given. */
  readonly isBought: boolean
}

const emptyLine = { coins: 0, cash: 0, friendId: 0, isBought: false }
const FIRST_COINS = 300
const FEN_A_COIN = 5

/** All the money of the users. Every coin that moves has its line; a balance is the sum of the lines. */
export class Ledger {
  readonly #lines = new Map<number, LedgerLine[]>()

  constructor(private readonly now: () => number) {}

  /** The oldest first. */
  linesOf(userId: number): readonly LedgerLine[] {
    return this.#of(userId)
  }

  coinsOf(userId: number): number {
    return this.#of(userId).reduce((sum, { coins }) => sum + coins, 0)
  }

  /** How many of the user's coins were bought: coins that were given are spent first. */
  boughtCoinsOf(userId: number): number {
    let [bought, given] = [0, 0]
    for (const { coins, isBought } of this.#of(userId)) {
      if (isBought) bought += coins
      else given += coins
      if (given >= 0) continue
      bought += given
      given = 0
    }
    return bought
  }

  hasBought(userId: number): boolean {
    return this.#of(userId).some(({ isBought }) => isBought)
  }

  /** In fen. */
  cashOf(userId: number): number {
    return this.#of(userId).reduce((sum, { cash }) => sum + cash, 0)
  }

  add(
    userId: number,
    title: string,
    money: Partial<Pick<LedgerLine, 'coins' | 'cash' | 'friendId' | 'isBought'>>,
  ): void {
    this.#of(userId).push({ ...emptyLine, time: this.now(), title, ...money })
  }

  /** Takes coins, or gives false and takes nothing when there are too few. */
  pay(userId: number, coins: number, title: string, friendId = 0): boolean {
    if (this.coinsOf(userId) < coins) return false
    if (coins > 0) this.add(userId, title, { coins: -coins, friendId })
    return true
  }

  /** Pays somebody for the coins that another has spent on them; gives the sum in fen. */
  earn(userId: number, coins: number, title: string, friendId: number): number {
    const cash = earningsOf(coins)
    if (cash > 0) this.add(userId, title, { cash, friendId })
    return cash
  }

  #of(userId: number): LedgerLine[] {
    let lines = this.#lines.get(userId)
    if (!lines) {
      lines = [{ ...emptyLine, time: this.now(), title: '新人礼金', coins: FIRST_COINS }]
      this.#lines.set(userId, lines)
    }
    return lines
  }
}

/** What somebody earns by coins that others have spent on them, in fen. */
export const earningsOf = (coins: number): number => coins * FEN_A_COIN

/** Fen as the app shows money, "" for none. */
export const yuanText = (fen: number): string => (fen > 0 ? (fen / 100).toFixed(2) : '')
