/** An entry in the wallet of a user. */
export interface LedgerLine {
  /** ms since the epoch */
  readonly time: number
  /** What the money was for, in the user's words: "聊天消息". */
  readonly title: string
  /** Coins that came in; below zero for coins that were spent. */
  readonly coins: number
  /** What other people's coins have earned the user, in fen. */
  readonly cash: number
  /** The other person of the deal; 0 for nobody. */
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

  /** The user's lines, the oldest first. */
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

  /** What the user has earned, in fen. */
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

  /** Takes the coins. Gives false, and takes nothing, when the user has too few. */
  pay(userId: number, coins: number, title: string, friendId = 0): boolean {
    if (this.coinsOf(userId) < coins) return false
    if (coins > 0) this.add(userId, title, { coins: -coins, friendId })
    return true
  }

  /** Pays a user for the coins that another has spent on them; gives the sum in fen. */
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

/** What a user earns when others spend these coins on them, in fen. */
export const earningsOf = (coins: number): number => coins * FEN_A_COIN

/** Money in fen as the app shows it, in yuan; "" for nothing. */
export const yuanText = (fen: number): string => (fen > 0 ? (fen / 100).toFixed(2) : '')
